// @vitest-environment node
import { once } from 'node:events'
import { type IncomingMessage, request } from 'node:http'
import { afterEach, expect, test, vi } from 'vitest'
import { startTrial } from './server.trial'
import { day } from './values'

const trial = await startTrial()
const staff = await trial.as('staff')

afterEach(() => {
  vi.useRealTimers()
})

const refused = (msg: RegExp) => ({ code: 0, msg: expect.stringMatching(msg) })

test('a token is valid until it expires', async () => {
  const call = () => staff('/admin/home/msg_total')
  expect(await call()).toMatchObject({ code: 200 })
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(day(31)) })
  expect(await call()).toMatchObject({ code: 100 })
})

test('a wrong password, an unknown account and an invalid token are refused', async () => {
  expect(await trial.signIn('staff', 'wrong')).toMatchObject(refused(/账号或密码错误/))
  expect(await trial.signIn('nobody')).toMatchObject(refused(/账号或密码错误/))
  const answer = await fetch(`${trial.url}/admin/user/list`, { method: 'POST', headers: { Token: 'guess' } })
  expect(await answer.json()).toMatchObject({ code: 100 })
})

test('a newly registered user gets their own company, and approves its records', async () => {
  const account = { account: '13911112222', password: '', firm_name: '澜岳建设集团有限公司' }
  const register = () => staff('/admin/user/register', account)
  expect(await register()).toMatchObject({ code: 200 })
  expect(await register()).toMatchObject(refused(/已注册/))

  const founder = await trial.as(account.account)
  const everything = { page: 1, page_size: 100 }
  expect((await founder('/project/project/list', everything)).data.total).toBe(0)
  expect((await founder('/admin/user/list', everything)).data.total).toBe(1)
  const dictionary = (await founder('/basics/pay_type/list', everything)).data
  expect(dictionary.total).toBeGreaterThan(0)
  const [entry] = dictionary.list
  expect(await founder('/basics/pay_type/edit', { ...entry, name: '改' })).toMatchObject(refused(/公共数据/))

  const { id } = (await founder('/project/project/add', { project_name: '第一个', approve_status: 1 })).data
  const approval = { type: 'project_list', process_id: id, approve_status: 99 }
  expect(await founder('/system/process/approve', approval)).toMatchObject({ code: 200 })
  expect(await staff(`/project/project/look/${id}`)).toMatchObject(refused(/不存在/))
})

test('a new password ends all other sessions of the user', async () => {
  const [here, elsewhere] = [await trial.as('13800010024'), await trial.as('13800010024')]
  const change = { org_password: '480297', new_password: '1', verify_password: '1' }
  expect(await here('/admin/user/edit_pwd', { ...change, org_password: '0' })).toMatchObject(
    refused(/原密码/),
  )
  expect(await here('/admin/user/edit_pwd', change)).toMatchObject({ code: 200 })
  expect(await here('/admin/home/msg_total')).toMatchObject({ code: 200 })
  expect(await elsewhere('/admin/home/msg_total')).toMatchObject({ code: 100 })
  expect(await trial.signIn('13800010024', '1')).toMatchObject({ code: 200 })
})

test('rights decide what the menu shows and what the server allows', async () => {
  const buyer = await trial.as('13800010017')
  const menu = JSON.stringify((await buyer('/system/menu/list', { structure: 0 })).data)
  expect(menu).toContain('sceneMan/material/buy')
  expect(menu).not.toContain('financeManagement/receipt')

  // Buyers choose a project in each contract, so they may see the projects. They don't need receipts.
  expect(await buyer('/project/project/list', {})).toMatchObject({ code: 200 })
  expect(await buyer('/finance/everyday_receipt/list', {})).toMatchObject(refused(/没有查看权限/))
  expect(await buyer('/project/project/add', { project_name: '越权' })).toMatchObject(refused(/没有操作权限/))
  expect(await buyer('/admin/user/edit_info', { id: staff.id, username: '越权' })).toMatchObject(
    refused(/自己/),
  )
})

test.each([
  ['a buyer', '13800010017', 'the stock', '/project/material/report/put'],
  ['an accountant', '13800010005', 'the transactions', '/labourservice/payment/list'],
  ['an accountant', '13800010005', 'the contract report', '/project/visa/list'],
  ['an accountant', '13800010005', 'the material reports', '/basics/material/list'],
  ['a project manager', '13800010012', 'the project form', '/tender/project/list'],
  ['a safety officer', '13800010018', 'a project', '/basics/btype/list'],
])('%s (%s) may read what the page of %s needs: %s', async (_, account, _page, path) => {
  const user = await trial.as(account)
  expect(await user(path, { page: 1, page_size: 1 })).toMatchObject({ code: 200 })
})

test('a draft can only be edited by its creator, and deleted with the right to delete everything', async () => {
  const draft = async () => (await staff('/project/project/add', { project_name: '草稿' })).data.id
  const remove = async (account: string, ids: number) =>
    (await trial.as(account))('/project/project/del', { ids })
  const id = await draft()
  const admin = await trial.as('admin')
  expect(await admin('/project/project/edit', { id, project_name: '改' })).toMatchObject(refused(/自己创建/))
  expect(await remove('staff', id)).toMatchObject(refused(/没有操作权限/))
  expect((await admin(`/project/project/look/${id}`)).data.btn).toMatchObject({ is_del: true })
  expect(await remove('admin', id)).toMatchObject({ code: 200 })
})

test('only the author and the recipients see a work report', async () => {
  const reports = async (account: string, search_type: unknown) =>
    (await (await trial.as(account))('/admin/report/list', { search_type })).data.total
  expect([await reports('staff', 0), await reports('staff', 1)]).toEqual([2, 1])
  expect([await reports('manager', 0), await reports('manager', 1)]).toEqual([0, 2])
  expect(await reports('admin', 'constructor')).toBe(0)
})

test('forms can’t change fields that only the server writes', async () => {
  const forged = {
    project_name: '伪造',
    creator: 1,
    approve_status: 99,
    change_record: [1],
    btn: { is_edit: false },
  }
  const { id } = (await staff('/project/project/add', forged)).data
  expect((await staff(`/project/project/look/${id}`)).data).toMatchObject({
    creator: staff.id,
    approve_status: 0,
    change_record: [],
    btn: { is_edit: true },
  })
})

test.each([
  ['an edit without an id', '/basics/btype/edit', { name: '新供应商' }, /不存在/],
  ['a deletion without ids', '/basics/btype/del', { ids: '' }, /请选择/],
  ['a text instead of a file', '/basics/file/upload', { file: 'x' }, /选择文件/],
])('%s is refused', async (_, path, body, reason) => {
  expect(await (await trial.as('admin'))(path, body)).toMatchObject(refused(reason))
})

test('records that others refer to can’t be deleted', async () => {
  const admin = await trial.as('admin')
  const [used] = (await staff('/basics/btype/list', { search_field: { name: '云溪区教育局' } })).data.list
  expect(await admin('/basics/btype/del', { ids: used.id })).toMatchObject(refused(/使用/))
  const { id } = (await staff('/basics/btype/add', { name: '新供应商', type_id: 3 })).data
  expect(await admin('/basics/btype/del', { ids: id })).toMatchObject({ code: 200, msg: '删除成功' })

  // All companies have the same dictionaries.
  const entry = (await admin('/basics/project_type/add', { name: '隧道' })).data.id
  await staff('/admin/user/register', { account: '13911113333', firm_name: '隧道公司' })
  const other = await trial.as('13911113333')
  const project = { project_name: '过江隧道', project_type: entry }
  const built = (await other('/project/project/add', project)).data.id
  expect(await admin('/basics/project_type/del', { ids: entry })).toMatchObject(refused(/使用/))
  await other('/project/project/del', { ids: built })
  expect(await admin('/basics/project_type/del', { ids: entry })).toMatchObject({ code: 200 })
})

const upload = async (file: File, token = staff.token, path = '/basics/file/upload', more: object = {}) => {
  const body = new FormData()
  for (const [name, value] of Object.entries({ file, ...more })) body.append(name, value)
  const answer = await fetch(trial.url + path, { method: 'POST', headers: { Token: token }, body })
  return answer.json()
}

test('an uploaded file is returned unchanged and listed with its record', async () => {
  const { data } = await upload(new File(['图纸内容'], '施工图 一.PDF', { type: 'application/pdf' }))
  expect(data).toMatchObject({ filename: '施工图 一.PDF', filetype: 'pdf', url: data.fileurl })
  expect(await (await fetch(data.url)).text()).toBe('图纸内容')
  const { id } = (await staff('/project/project/add', { project_name: '附件', attachment_id: `${data.id}` }))
    .data
  expect((await staff(`/project/project/look/${id}`)).data.attachment_list).toMatchObject([{ id: data.id }])
})

test.each([
  ['page.html', 'text/html'],
  ['picture.svg', 'image/svg+xml'],
  ['../../evil.png.js', 'image/png'],
])('%s is downloaded, never displayed', async (name, type) => {
  const { data } = await upload(new File(['<script>alert(1)</script>'], name, { type }))
  const { headers } = await fetch(data.url)
  expect(headers.get('Content-Type')).toBe('application/octet-stream')
  expect(headers.get('Content-Disposition')).toMatch(/^attachment/)
  expect(headers.get('X-Content-Type-Options')).toBe('nosniff')
  expect(headers.get('Content-Security-Policy')).toContain('sandbox')
})

test('the object storage accepts only its own tokens', async () => {
  const file = new File(['jpg'], 'image.jpg', { type: 'image/jpeg' })
  const store = (token: string) =>
    upload(file, '', '/storage/upload', { token, key: 'x_1image.jpg', admin: 1 })
  const { token } = (await staff('/basics/file/upload/token/qiniu')).data
  expect(await store(token)).toMatchObject({ code: 200, data: { filename: 'image.jpg', filetype: 'jpg' } })
  expect(await store(staff.token)).toMatchObject(refused(/凭证/))
  expect(await upload(file, token)).toMatchObject({ code: 100 })
})

test('an upload with an invalid token is refused before it is complete', async () => {
  const form = new FormData()
  for (const [name, value] of Object.entries({ token: 'guess', key: 'x.mp4', file: new File([], 'x.mp4') }))
    form.append(name, value)
  const started = new Response(form)
  const upload = request(`${trial.url}/storage/upload`, {
    method: 'POST',
    headers: { 'Content-Type': started.headers.get('Content-Type') ?? '', 'Content-Length': 25_000_000 },
  })
  const answer = new Promise<IncomingMessage>(resolve => upload.once('response', resolve))
  upload.write(Buffer.concat([Buffer.from(await started.arrayBuffer()), Buffer.alloc(50_000)]))
  const [text] = await once((await answer).setEncoding('utf8'), 'data')
  upload.destroy()
  expect(JSON.parse(text)).toMatchObject(refused(/凭证/))
})

test.each<[string, string, RequestInit, number]>([
  ['an unknown path', '/project/nothing', {}, 404],
  ['invalid JSON', '/project/project/list', { method: 'POST', body: '{"page":' }, 400],
  ['a list with null', '/project/project/add', { method: 'POST', body: '[null]' }, 400],
  ['a bare number', '/project/project/add', { method: 'POST', body: '5' }, 400],
  ['2 MB and more', '/project/project/list', { method: 'POST', body: ' '.repeat(2 ** 21 + 1) }, 413],
  [
    'an invalid form',
    '/basics/file/upload',
    { method: 'POST', body: 'x', headers: { 'Content-Type': 'multipart/form-data' } },
    400,
  ],
  ['a fractional page size', '/system/message/list', { method: 'POST', body: '{"page_size":1.5}' }, 200],
  [
    'an unknown source of figures',
    '/finance/report/operate/board/list',
    { method: 'POST', body: '{"source":"constructor"}' },
    200,
  ],
  ['an unsupported method', '/project/project/list', { method: 'DELETE' }, 405],
  ['a file outside the uploads', '/files/..%2Fbusiness.db', {}, 404],
])('%s gets a proper answer', async (_, path, { headers, ...sent }, status) => {
  const answer = await fetch(trial.url + path, { ...sent, headers: { Token: staff.token, ...headers } })
  expect(answer.status).toBe(status)
})

test('the phone app may call from its own origin, and unknown paths go to the next handler', async () => {
  const { headers } = await fetch(`${trial.url}/admin/user/login`, { method: 'OPTIONS' })
  expect(headers.get('Access-Control-Allow-Origin')).toBe('*')
  expect(headers.get('Access-Control-Allow-Headers')).toContain('Token')
  expect(await (await fetch(`${trial.url}/index.html`)).text()).toBe('somebody else answers')
})

test.each([
  ['an amount with a third decimal', { pay_money: '33.333' }, '申请金额最多2位小数'],
  ['an amount that is too large', { pay_money: '1000000000000' }, '申请金额过大'],
  ['an amount of 0', { pay_money: 0 }, '申请金额必须大于0'],
  ['a missing amount', { pay_money: '' }, '申请金额必须大于0'],
  ['an amount that isn’t a number', { pay_money: '12元' }, '申请金额不是有效的数字'],
  ['an object instead of a text', { use_content: { a: 1 } }, '用途说明的内容无效'],
])('refuses %s', async (_, wrong, msg) => {
  const pay = { pay_money: '33.30', use_content: '', approve_status: 1, ...wrong }
  expect(await staff('/finance/everyday_pay/add', pay)).toMatchObject({ code: 0, msg })
})

import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { notice, toast } from '@/platform/messages'
import { makeContext, type Page, type Query, topPage } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { difference } from '@/utils/money'
import type { AnyFamily } from '../family'
import { openTrial } from '../page.trial'
import type { AnyRecord } from '../record'
import RecordForm from './RecordForm.vue'

vi.mock('@/platform/messages', async original => ({
  ...(await original<object>()),
  toast: vi.fn(),
  notice: vi.fn(),
}))

/** What the server knows of the newest contract of a project. */
let newest: Promise<AnyRecord>
const family: AnyFamily = {
  marking: 'outer_business',
  name: '外经证',
  api: '/outer',
  right: 'outer',
  given: ({ kind }) => ({ body: { kind } }),
  fields: {
    project_id: { from: 'project', fills: () => newest },
    principal: { self: true },
    invoice_money: { value: 5 },
  },
  form: {
    inserts: { 1: { 未开金额: 'open_money', 建设单位: 'owner_unit' } },
    computed: { open_money: values => difference(values.contract_money, values.invoice_money) },
    title: ['invoice_money', 'project_id'],
  },
}
const settings = [
  { name: 'project_id', title: '项目' },
  { name: 'contract_id', title: '合同' },
  { name: 'contract_money', title: '合同金额', _fc_drag_tag: 'inputNumber' },
  { name: 'invoice_money', title: '本次金额', _fc_drag_tag: 'inputNumber' },
  { name: 'principal', title: '负责人' },
  { name: 'x_money', title: '编号', _fc_drag_tag: 'input', can_deleted: 1 },
].map(setting => ({ _fc_drag_tag: 'disabledInputTitle', props: '{}', ...setting }))
const stored = {
  id: 4,
  version: 3,
  kind: 2,
  project_id: 8,
  project_name: '临江新城',
  invoice_money: '5',
  x_money: '7',
}

let isDown: boolean
const saved: AnyRecord[] = []
let page: ReturnType<typeof openTrial>
function open(query: Query, more: object = {}) {
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    if (path.includes('/look/') && isDown) throw '记录正在被修改'
    if (path.includes('/look/')) return stored
    saved.push({ path, ...body })
  }
  page = openTrial(RecordForm, { family, ...more }, serve, query)
}
/** Answers the picker that the project field has opened. */
const choose = (id: number, project_name: string) =>
  makeContext(topPage.value as Page).context.answer('choose-project', [{ id, project_name }])

function type(label: string, text: string) {
  const input = [...document.querySelectorAll<HTMLInputElement>('.van-field')]
    .find(field => field.textContent?.startsWith(label))
    ?.querySelector('input, textarea') as HTMLInputElement
  input.value = text
  input.dispatchEvent(new Event('input'))
}

beforeEach(() => {
  vi.clearAllMocks()
  isDown = false
  saved.length = 0
  setActivePinia(createPinia())
  useUserStore().userInfo = { id: 3, username: '李晓峰' } as never
})
afterEach(() => page.close())

it('opens a record for editing only when it has arrived, and saves it with what it knew', async () => {
  isDown = true
  open({ id: '4' })
  await vi.waitFor(() => expect(document.body.textContent).toContain('记录正在被修改'))
  expect(page.texts('.van-field')).toEqual([])
  isDown = false
  await page.tap('重试')
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toHaveLength(1))
  expect(saved[0]).toMatchObject({
    path: '/outer/edit',
    id: '4',
    version: 3,
    kind: 2,
    title: '临江新城_5.00_李晓峰',
    x_money: '7',
  })
})

it('starts a record as declared, and fills in what a choice looks up', async () => {
  // It could start from a request, but the query names none.
  isDown = true
  const form = { ...family.form, starts: { api: '/request', by: 'request_id' } }
  open({ kind: '1' }, { family: { ...family, form } })
  newest = Promise.resolve({
    contract_id: 6,
    contract_name: '总包合同',
    contract_money: '100.00',
    owner_unit: 12,
    owner_unit_name: '临江城投',
  })
  await page.tap('项目')
  choose(8, '临江新城')
  await vi.waitFor(() => expect(page.texts('.text')).toEqual(['95.00', '临江城投', '总包合同', '李晓峰']))
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toHaveLength(1))
  expect(saved[0]).toMatchObject({
    path: '/outer/add',
    id: '',
    kind: '1',
    project_id: '8',
    contract_id: 6,
    principal: '3',
    approve_status: 0,
  })
})

it('drops what was looked up for an earlier choice', async () => {
  open({})
  let arrive = (_: AnyRecord) => {}
  newest = new Promise(resolve => {
    arrive = resolve
  })
  await page.tap('项目')
  choose(8, '临江新城')
  newest = Promise.resolve({ contract_id: 7, contract_name: '分包合同' })
  await page.tap('项目')
  choose(9, '云溪小学')
  arrive({ contract_id: 6, contract_name: '总包合同' })
  await vi.waitFor(() => expect(page.texts('.text')).toContain('分包合同'))
  expect(page.texts('.text')).not.toContain('总包合同')
})

it('sends nothing before all that a choice looks up is there, and asks again for what got no answer', async () => {
  open({})
  newest = Promise.reject({ msg: '请检查服务器地址' })
  newest.catch(() => {})
  await page.tap('项目')
  choose(8, '临江新城')
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('请检查服务器地址'))
  let arrive = (_: AnyRecord) => {}
  newest = new Promise(resolve => {
    arrive = resolve
  })
  await page.tap('提交')
  arrive({ contract_id: 6, contract_name: '总包合同' })
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith(expect.stringContaining('请核对后再提交')))
  expect(page.texts('.text')).toContain('总包合同')
  expect(saved).toEqual([])
  await vi.waitFor(() => expect(document.querySelector('.van-button--loading')).toBeNull())
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toHaveLength(1))
  expect(saved[0]).toMatchObject({ project_id: '8', contract_id: 6 })
})

it('saves what a choice may not look up without it', async () => {
  open({})
  newest = Promise.reject({ code: 0, msg: '没有查看权限' })
  newest.catch(() => {})
  await page.tap('项目')
  choose(8, '临江新城')
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('没有查看权限'))
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toHaveLength(1))
})

it('lets nobody type over what lines add up to, where there are any', async () => {
  const item = { title: '明细', columns: {}, removes: true, totals: { invoice_money: 'money' } }
  const given = () => ({ values: { item: [{ money: 7 }] } })
  open({}, { family: { ...family, given, form: { lines: { item } } } })
  await vi.waitFor(() => expect(page.texts('.text')).toContain('7.00'))
  await page.tap('删除')
  await vi.waitFor(() => expect(page.texts('.text')).not.toContain('7.00'))
  type('本次金额', '20')
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toMatchObject([{ invoice_money: '20', item: [] }]))
})

it('sends nothing while the page knows of a mistake', async () => {
  const mistake = ({ invoice_money }: AnyRecord) => Number(invoice_money) > 4 && '金额过大'
  open({ id: '4' }, { family: { ...family, form: { ...family.form, mistake } } })
  await page.tap('提交')
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('金额过大'))
  expect(saved).toEqual([])
})

it.each([
  ['refuses what is out of date', 3],
  ['counts no versions', undefined],
])(
  'takes over what has changed meanwhile and keeps what was typed, where the server %s',
  async (_, version) => {
    const contract = {
      ...stored,
      version,
      contract_money: '100',
      invoice_money: '5',
      principal: 6,
      firm_id: 3,
    }
    const company = { name: 'firm_id', title: '所属公司', _fc_drag_tag: 'elTreeSelect', props: '{}' }
    const serve = (path: string, body: AnyRecord) => {
      if (path.endsWith('get_from_set')) return { custom_set: [...settings, company] }
      if (path.endsWith('/firm')) return [{ id: 3, name: '澜岳建设' }]
      if (path.includes('/look/')) return contract
      if (body.version !== contract.version) throw { code: 409, msg: '该记录已被修改' }
      saved.push(body)
    }
    page = openTrial(RecordForm, { family }, serve, { id: '4' })
    await vi.waitFor(() => expect(page.texts('.van-field').join()).toMatch(/95\.00.*澜岳建设/))
    type('编号', '甲')
    type('本次金额', '20')
    Object.assign(contract, { contract_money: '300', invoice_money: '7', version: version && 4 })

    await page.tap('提交')
    await vi.waitFor(() => expect(notice).toHaveBeenCalledOnce())
    const [told] = vi.mocked(notice).mock.calls[0] ?? []
    expect(told).toMatch(/「合同金额」已换成.*「本次金额」也有改动，仍是您填写的内容/)
    expect(saved).toEqual([])
    await vi.waitFor(() => expect(page.texts('.van-field').join()).toMatch(/280\.00.*澜岳建设/))

    await new Promise(done => setTimeout(done, 500))
    await page.tap('提交')
    await vi.waitFor(() => expect(saved).toHaveLength(1))
    expect(saved[0]).toMatchObject({
      contract_money: '300',
      invoice_money: '20',
      x_money: '甲',
      principal: 6,
      project_id: 8,
    })
  },
)

it.each([
  ['ends with the next tap when it has worked', '20.00', []],
  ['is made again when it has not', '5.00', [{ invoice_money: '20' }]],
])('a save without an answer %s', async (_, invoice_money, again) => {
  const record = { ...stored }
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    if (path.includes('/look/')) return record
    if (body.version === record.version) return saved.push(body)
    throw { code: 409, msg: '该记录已被修改' }
  }
  let isLost = true
  page = openTrial(
    RecordForm,
    { family },
    (path, body) => {
      if (!path.endsWith('/edit') || !isLost) return serve(path, body)
      isLost = false
      Object.assign(record, { invoice_money, version: 4 })
      throw { code: undefined }
    },
    { id: '4' },
  )
  await vi.waitFor(() => expect(page.texts('.van-field').join()).toContain('本次金额'))
  type('本次金额', '20')
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledOnce())
  for (const _ of again.concat({ invoice_money: '' })) {
    await new Promise(done => setTimeout(done, 600))
    await page.tap('提交')
  }
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(saved).toMatchObject(again)
  expect(notice).toHaveBeenCalledTimes(again.length + 1)
})

it.each([
  ['somebody else has made', false, '3'],
  ['may be the one that got no answer', true, '5'],
])('leads back from a payment that %s', async (_, isLost, kept) => {
  const answers = [...(isLost ? [{ code: undefined }] : []), { code: 409, msg: '未支付金额已变为4.00元' }]
  const serve = (path: string) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    if (path.includes('/look/')) return { id: 4, version: 3 }
    throw answers.shift()
  }
  const payment = { ...family, form: { starts: { api: '/request', by: 'request_id' } } }
  const openPayment = async () => {
    page = openTrial(RecordForm, { family: payment }, serve, { request_id: '4' })
    await vi.waitFor(() => expect(page.texts('.van-field').join()).toContain('本次金额'))
  }
  await openPayment()
  type('本次金额', '3')
  while (answers.length) {
    const left = answers.length
    await page.tap('提交')
    await vi.waitFor(() => expect(answers).toHaveLength(left - 1))
    await new Promise(done => setTimeout(done, 600))
  }
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(toast).toHaveBeenCalledWith('未支付金额已变为4.00元')
  expect(notice).toHaveBeenCalledTimes(Number(isLost))
  page.close()
  await openPayment()
  expect([...document.querySelectorAll('input')].map(({ value }) => value)).toContain(kept)
})

it.each([
  ['the server refused it', '', toast, '金额超出合同'],
  ['it was found to have changed', '4', notice, expect.stringContaining('内容都还在')],
])('still has what was typed when its user had left before %s', async (_, id, telling, told) => {
  let looks = 0
  const serve = (path: string) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    const isLook = path.includes('/look/')
    if (isLook && ++looks === 1) return { id: 4, contract_money: '100' }
    // The last answer that the save waits for.
    if (!isLook || looks === 3) page.close()
    if (isLook) return { id: 4, contract_money: '300' }
    throw '金额超出合同'
  }
  const openForm = async () => {
    page = openTrial(RecordForm, { family }, serve, { id })
    await vi.waitFor(() => expect(page.texts('.van-field').join()).toContain('本次金额'))
  }
  await openForm()
  type('本次金额', '3')
  await page.tap('提交')
  await vi.waitFor(() => expect(telling).toHaveBeenCalledWith(told))
  await openForm()
  expect([...document.querySelectorAll('input')].map(({ value }) => value)).toContain('3')
})

it('sends of each line what is saved of it, also where the lines came with numbers as keys', async () => {
  const item = { title: '明细', columns: {}, sends: ({ money }: AnyRecord) => ({ money }) }
  const record = { ...stored, item: { 1: { id: 1, money: 7, stock: 3 } } }
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    if (path.includes('/look/')) return record
    saved.push(body)
  }
  page = openTrial(RecordForm, { family: { ...family, form: { lines: { item } } } }, serve, { id: '4' })
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toMatchObject([{ item: [{ money: 7 }] }]))
})

import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { nextTick } from 'vue'
import { confirm, notice, toast } from '@/platform/messages'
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
  confirm: vi.fn(),
}))

/** The server's answer with the newest contract of a project. */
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
/** Chooses a project in the open picker. */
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

it('shows the fields only once the record is there, and saves it with its version and kind', async () => {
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

it('starts a record as declared, and fills in what is fetched for a choice', async () => {
  // The query has no `request_id`, so the form doesn't fetch a request.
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

it('leaves fields of a copy empty if they are empty in the other record', async () => {
  const { invoice_money: _, ...other } = stored
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    if (path === '/request/look/4') return other
    saved.push(body)
  }
  const form = { ...family.form, starts: { api: '/request', by: 'request_id' } }
  page = openTrial(RecordForm, { family: { ...family, form } }, serve, { request_id: '4' })
  await page.tap('提交')
  await vi.waitFor(() =>
    expect(saved).toMatchObject([{ id: '', project_id: 8, invoice_money: '', principal: '' }]),
  )
})

it('ignores answers for an earlier choice', async () => {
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

it('saves only after everything for a choice was fetched, and repeats requests without an answer', async () => {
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

it('saves without the fields that the user has no permission to fetch', async () => {
  open({})
  newest = Promise.reject({ code: 0, msg: '没有查看权限' })
  newest.catch(() => {})
  await page.tap('项目')
  choose(8, '临江新城')
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('没有查看权限'))
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toHaveLength(1))
})

it('locks a total while there are lines', async () => {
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

it('saves nothing while `mistake` returns a message', async () => {
  const mistake = ({ invoice_money }: AnyRecord) => Number(invoice_money) > 4 && '金额过大'
  open({ id: '4' }, { family: { ...family, form: { ...family.form, mistake } } })
  await page.tap('提交')
  await vi.waitFor(() => expect(toast).toHaveBeenCalledWith('金额过大'))
  expect(saved).toEqual([])
})

it.each([
  ['refuses outdated versions', 3],
  ['counts no versions', undefined],
])(
  'takes over what somebody else has changed and keeps what the user has typed, if the server %s',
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

/** A form for record 4, on a server that counts versions. The answers to the first `lost` saves get lost. */
function openCounted(record: AnyRecord, { lost = 0, ...changed }: { lost?: number } & Partial<AnyFamily>) {
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    if (path.includes('/look/')) return record
    if (body.version !== record.version) throw { code: 409, msg: '该记录已被修改' }
    Object.assign(record, body, { version: record.version + 1 })
    saved.push(body)
    if (lost-- > 0) throw { code: undefined }
  }
  page = openTrial(RecordForm, { family: { ...family, ...changed } }, serve, { id: '4' })
  return vi.waitFor(() => expect(page.texts('.van-field').join()).toContain('本次金额'))
}

it('reports a change by others to a field that was empty', async () => {
  const record: AnyRecord = { ...stored }
  await openCounted(record, {})
  type('合同金额', '200')
  Object.assign(record, { contract_money: '300', version: 4 })
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.stringContaining('「合同金额」也有改动')))
  expect(saved).toEqual([])
})

it('asks before the user leaves a form that they have changed', async () => {
  await openCounted(stored, {})
  const stays = () => page.context.onBack.mock.lastCall?.[0]()
  expect(stays()).toBe(false)
  type('本次金额', '20')
  vi.mocked(confirm).mockResolvedValueOnce(false).mockResolvedValueOnce(true)
  expect([stays(), stays()]).toEqual([true, true])
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
})

const { inserts = {}, computed } = family.form ?? {}
it.each([
  ['the form', {}],
  ['the declaration of the record', { computed, form: { inserts } } as Partial<AnyFamily>],
])('an edit without an answer can be saved again, also if %s computes fields', async (_, more) => {
  await openCounted({ ...stored, contract_money: '100' }, { lost: 1, ...more })
  type('本次金额', '20')
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.stringContaining('可能已经成功')))
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(saved).toMatchObject([{ invoice_money: '20' }, { invoice_money: '20' }])
  expect(notice).toHaveBeenCalledOnce()
})

it('computed values are still updated after the form has taken over changes by others', async () => {
  const record: AnyRecord = { ...stored, contract_money: '12' }
  const contract_money = (values: AnyRecord) => Number(values.invoice_money) + Number(values.x_money)
  await openCounted(record, { form: { computed: { contract_money } } })
  type('本次金额', '20')
  for (const x_money of ['8', '9']) {
    Object.assign(record, { x_money, version: record.version + 1 })
    await page.tap('提交')
    await vi.waitFor(() => expect(notice).toHaveBeenCalledTimes(Number(x_money) - 7))
  }
  await page.tap('提交')
  await vi.waitFor(() =>
    expect(saved).toMatchObject([{ invoice_money: '20', x_money: '9', contract_money: '29' }]),
  )
})

it('typed and cleared values stay, even if the form has computed the same', async () => {
  const record: AnyRecord = { ...stored, contract_money: '12' }
  const computed = {
    contract_money: (values: AnyRecord) => Number(values.invoice_money) + Number(values.x_money),
    project_id: (values: AnyRecord) => (values.project_name ? values.project_id : 0),
  }
  const fields: AnyFamily['fields'] = { project_id: { from: 'project', kind: 'input' } }
  await openCounted(record, { fields, form: { computed } })
  document.querySelector<HTMLElement>('.van-icon-clear')?.click()
  for (const [label, money] of [
    ['本次金额', '20'],
    ['合同金额', '30'],
    ['合同金额', '27'],
  ] as const) {
    type(label, money)
    await nextTick()
  }
  Object.assign(record, { x_money: '8', version: 4 })
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledOnce())
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toMatchObject([{ x_money: '8', contract_money: '27', project_id: 0 }]))
})

it('a submission that has arrived although no answer came is not sent again', async () => {
  const record = { ...stored, approve_status: 0 }
  await openCounted(record, { lost: 1 })
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledOnce())
  record.approve_status = 1
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(toast).toHaveBeenCalledWith('该记录已提交审批')
  expect(saved).toHaveLength(1)
})

it('asks before it adds a record again after a save without an answer', async () => {
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    saved.push(body)
    if (saved.length === 1) throw { code: undefined }
  }
  page = openTrial(RecordForm, { family }, serve)
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledOnce())
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await page.tap('提交')
  await vi.waitFor(() => expect(confirm).toHaveBeenCalledWith('上次提交可能已经成功，仍要再新增一条吗？'))
  expect(saved).toHaveLength(1)
  vi.mocked(confirm).mockResolvedValueOnce(true)
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(saved).toHaveLength(2)
})

it.each([
  ['has typed something else', false, '九号', { project_id: 9, contract_id: 7, item: [{ id: 2 }] }],
  ['has removed a line', true, '八号', { project_id: '8', contract_id: '6', item: [{ id: 3 }] }],
])('picked values and lines stay consistent when the user %s', async (_, removes, shown, sent) => {
  const item = { title: '明细', columns: {}, removes: true } as const
  const mine = { project_id: 8, project_name: '八号', contract_id: 6, item: [{ id: 1 }, { id: 3 }] }
  const record: AnyRecord = { ...stored, ...mine }
  await openCounted(record, { form: { lines: { item } } })
  type('编号', '甲')
  if (removes) await page.tap('删除')
  Object.assign(record, {
    project_id: 9,
    project_name: '九号',
    contract_id: 7,
    item: [{ id: 2 }],
    version: 4,
  })
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.stringContaining('「项目」')))
  expect(page.texts('.van-field').join()).toContain(shown)
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toMatchObject([{ ...sent, x_money: '甲' }]))
})

it('reports lines that somebody else has added only once, if the server counts no versions', async () => {
  const item = { title: '明细', columns: { 名称: 'name' }, removes: true } as const
  const { version: _, ...record } = { ...stored, item: [{ name: '钢筋' }, { name: '水泥' }] }
  let looks = 0
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    // The lines differ in each answer.
    if (path.includes('/look/')) return { ...record, item: [...record.item, { name: `砂${looks++}` }] }
    saved.push(body)
  }
  page = openTrial(RecordForm, { family: { ...family, form: { lines: { item } } } }, serve, { id: '4' })
  await vi.waitFor(() => expect(page.texts('td').join()).toContain('砂0'))
  await page.tap('删除')
  await page.tap('提交')
  await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.stringContaining('「明细」也有改动')))
  expect(saved).toEqual([])
  await page.tap('提交')
  await vi.waitFor(() => expect(saved).toMatchObject([{ item: [{}, {}] }]))
  expect(notice).toHaveBeenCalledOnce()
})

it('closes a payment if the save gets no answer', async () => {
  const serve = (path: string) => {
    if (path.endsWith('get_from_set')) return { custom_set: settings }
    throw { code: undefined }
  }
  page = openTrial(RecordForm, { family: { ...family, form: { closes: true } } }, serve)
  await page.tap('提交')
  await vi.waitFor(() => expect(page.context.close).toHaveBeenCalledOnce())
  expect(notice).toHaveBeenCalledOnce()
})

it('sends the declared part of each line, also if the lines came as an object with numbers as keys', async () => {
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

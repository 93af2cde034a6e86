import { afterEach, expect, it, vi } from 'vitest'
import { defineDictionary } from '../defineDictionary'
import { openTrial } from '../page.trial'
import type { AnyRecord } from '../record'

const wages = { id: 1, name: '人工费', pid: 0, status: 1, wight: 3 }
const labour = { id: 2, name: '劳务费', pid: 1, pid_name: '人工费', status: 1, wight: 0 }
const extra = { id: 3, name: '零星用工', pid: 2, pid_name: '劳务费', status: 1, wight: 0 }
const rent = { id: 4, name: '租赁费', pid: 0, status: 1, wight: 0 }
const tree = [{ ...wages, children: [{ ...labour, children: [extra] }] }, rent]

let page: ReturnType<typeof openTrial>
afterEach(() => page.close())

it('moves an entry of a tree to the top, but never below itself', async () => {
  const sent: AnyRecord[] = []
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('/list')) return { list: tree }
    if (path.endsWith('/look/2')) return { ...labour, remark: '按月结算' }
    sent.push({ path, ...body })
  }
  const subjects = defineDictionary({ title: '科目', api: '/basics/subject', tree: true })
  const view = await subjects.page('index', '')
  if (view) page = openTrial(view, {}, serve)

  await page.tap('展开')
  await page.tap('劳务费')
  await page.tap('上级')
  await vi.waitFor(() => expect(page.texts('[role=menuitemradio]')).toEqual(['人工费', '租赁费']))
  await page.tap('清空')
  await page.tap('确认')
  await vi.waitFor(() => expect(sent).toHaveLength(1))
  expect(sent[0]).toEqual({
    path: '/basics/subject/edit',
    id: 2,
    wight: 0,
    pid: 0,
    pid_name: '',
    name: '劳务费',
    status: 1,
    remark: '按月结算',
  })
})

it('keeps what somebody else has changed in an entry while its sheet was open', async () => {
  let stored: AnyRecord = { id: 5, name: '模板安装', status: 1, wight: 0, price: '46.00', remark: '' }
  const serve = (path: string, body: AnyRecord) => {
    if (path.endsWith('/list')) return { list: [{ ...stored, remark: undefined }] }
    if (path.endsWith('/look/5')) return stored
    stored = { ...stored, ...body }
  }
  const fields = { price: { title: '单价' }, remark: { title: '备注' } }
  const items = defineDictionary({ title: '分项', api: '/basics/item', fields: () => fields })
  const view = await items.page('index', '')
  if (view) page = openTrial(view, {}, serve)
  const inputs = () => [...document.querySelectorAll('textarea')]

  await page.tap('修改')
  await vi.waitFor(() => expect(inputs()).toHaveLength(2))
  const [, remark] = inputs()
  if (!remark) throw new Error('No remark')
  remark.value = '不含支撑'
  remark.dispatchEvent(new Event('input'))
  stored = { ...stored, price: '52.00' }
  await page.tap('确认')
  await vi.waitFor(() => expect(stored).toMatchObject({ price: '52.00', remark: '不含支撑' }))
})

it('refuses an invalid number', async () => {
  const save = vi.fn()
  const fields = { price: { title: '单价', kind: 'inputNumber' } } as const
  const items = defineDictionary({ title: '分项', api: '/basics/item', fields: () => fields })
  const view = await items.page('index', '')
  if (view) page = openTrial(view, {}, path => (path.endsWith('/list') ? { list: [] } : save()))
  await page.tap('新增')
  await page.tap('单价')
  const price = document.querySelector('input')
  if (!price) throw new Error('No price')
  price.value = '1,5'
  price.dispatchEvent(new Event('input'))
  await page.tap('确认')
  await vi.waitFor(() => expect(page.texts('.van-field__error-message')).toEqual(['请输入正确的数字']))
  expect(save).not.toHaveBeenCalled()
})

it('offers no button to edit system entries', async () => {
  const fixed = { id: 6, name: '银行转账', btn: { is_edit: false } }
  const payments = defineDictionary({ title: '支付方式', api: '/basics/pay_type' })
  const view = await payments.page('index', '')
  if (view) page = openTrial(view, {}, () => ({ list: [fixed, { ...fixed, id: 7, btn: { is_edit: true } }] }))
  await vi.waitFor(() => expect(page.texts('.entry')).toHaveLength(2))
  expect(page.texts('button').filter(text => text === '修改')).toHaveLength(1)
})

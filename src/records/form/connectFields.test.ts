import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick, reactive, ref } from 'vue'
import { textOf } from '@/forms/choices'
import { openPicker } from '@/forms/pickers'
import type { FormFieldSetting, Values } from '@/forms/types'
import { confirm, toast } from '@/platform/messages'
import type { AnyFields } from '../fields'
import { ownFields } from '../shown/pageFields'
import { connectFields } from './connectFields'
import { readRecord } from './values'

vi.mock('@/platform/messages', () => ({ confirm: vi.fn(), toast: vi.fn() }))
vi.mock('@/forms/pickers', async original => ({ ...(await original<object>()), openPicker: vi.fn() }))

beforeEach(() => {
  vi.clearAllMocks()
  setActivePinia(createPinia())
})

const property = { title: '项目属性' }
const unit = { title: '联营单位' }

function open(stored: Values, unitName = '') {
  const fields = ref<FormFieldSetting[]>(ownFields({ property, joint_unit: unit }))
  const values = reactive<Values>({ ...stored })
  const field = fields.value[1] as FormFieldSetting
  field.props.title = unitName
  const { fill } = connectFields(
    fields.value,
    values,
    {},
    { rules: ({ property }) => ({ joint_unit: property === '1' ? undefined : 'absent' }) },
  )
  const change = async (more: Values) => {
    Object.assign(values, more)
    await nextTick()
    return [values.joint_unit, field.props.title, Boolean(field.props.disabled)]
  }
  return { fill, change }
}

test('an absent field is empty, and returns with its stored value', async () => {
  const { change } = open({ property: '1', joint_unit: 7 }, '青禾建设')
  expect(await change({ joint_unit: 8 })).toEqual([8, '青禾建设', false])
  expect(await change({ property: '0' })).toEqual(['', '', true])
  expect(await change({ property: '1' })).toEqual([7, '青禾建设', false])
})

test('a field returns with the value from the last choice, not from an earlier one', async () => {
  const { fill, change } = open({ property: '0', joint_unit: '' })
  const fills = { property: 'property', joint_unit: 'joint_unit' }
  fill('', fills, { property: '1', joint_unit: 9, joint_unit_name: '远桥工程' })
  expect(await change({})).toEqual([9, '远桥工程', false])
  await change({ property: '0' })
  expect(await change({ property: '1' })).toEqual([9, '远桥工程', false])
  fill('', fills, { property: '0' })
  await change({})
  expect(await change({ property: '1' })).toEqual(['', '', false])
})

test('rules override whether the server requires a field', async () => {
  const fields = ref<FormFieldSetting[]>(ownFields({ expiry: { title: '到期时间', required: true } }))
  const values = reactive<Values>({ expiry: '', rule: undefined })
  connectFields(fields.value, values, {}, { rules: ({ rule }) => ({ expiry: rule }) })
  const required = []
  for (const rule of [undefined, 'optional', undefined, 'absent', undefined, 'required']) {
    values.rule = rule
    await nextTick()
    required.push(fields.value[0]?.required)
  }
  expect(required.filter((_, place) => place !== 3)).toEqual([true, false, true, false, true])
})

test('options that a company has added can be chosen, too', () => {
  const fields = ref<FormFieldSetting[]>(ownFields({ contract_type: { title: '合同类型' } }))
  const [field] = fields.value as [FormFieldSetting]
  field.options = [
    { label: '材料采购', value: '1' },
    { label: '设计', value: '6' },
  ]
  connectFields(fields.value, reactive({}), { contract_type: { options: [{ text: '材料', value: 1 }] } })
  expect(field.options.map(textOf)).toEqual(['材料', '设计'])
})

test('options that are still loading can be waited for', async () => {
  const fields = ref<FormFieldSetting[]>(ownFields({ contract_type: { title: '合同类型' } }))
  const [field] = fields.value as [FormFieldSetting]
  const options = vi.fn(async () => [{ text: '材料', value: 1 }])
  connectFields(fields.value, reactive({}), { contract_type: { options } })
  await field.props.retry?.()
  expect([field.options.map(textOf), field.props.retry]).toEqual([['材料'], undefined])
  expect(options).toHaveBeenCalledOnce()
})

test('a stored amount above its limit stays until one of them changes', () => {
  const fields = ref(ownFields({ pay: { title: '支付金额' }, open: { title: '未支付金额' } }))
  const values = reactive<Values>({})
  readRecord(fields.value, values, { pay: '4000.00', open: '1000.00' })
  const cap = () => connectFields(fields.value, values, { pay: { max: 'open' } }).capAmounts()
  expect([cap(), values.pay]).toEqual([false, '4000.00'])
  // The newest record can have a lower limit, while the form keeps the amount.
  values.open = '900.00'
  expect([cap(), values.pay]).toEqual([true, '900.00'])
})

test('the tap that lowers an amount to its limit does not save it', () => {
  const fields = ref<FormFieldSetting[]>(ownFields({ pay: { title: '支付金额' } }))
  const values = reactive<Values>({ pay: '5000', open: '1000.00' })
  const { capAmounts } = connectFields(fields.value, values, { pay: { max: 'open' } })
  expect([capAmounts(), values.pay, capAmounts()]).toEqual([true, '1000.00', true])
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('最多1000.00'))
  window.dispatchEvent(new Event('pointerdown'))
  expect([capAmounts(), values.pay]).toEqual([false, '1000.00'])
})

test.each([
  ['a choice', ''],
  ['a cleared choice', 'bill'],
])('read-only fields and lines of %s are emptied when a field that it needs changes', async (_, emptied) => {
  const names = ['kind', 'bill', 'supplier', 'payer', 'remark']
  const fields = ref(ownFields(Object.fromEntries(names.map(name => [name, { title: name }]))))
  const values = reactive<Values>({ kind: 1, bill: 2, supplier: 3, payer: 3, remark: '急', item: [{}] })
  connectFields(fields.value, values, {
    kind: {},
    bill: {
      from: 'material_put',
      needs: { kind: '请先选择源单类型' },
      fills: { supplier: 'supplier', payer: 'supplier' },
      clears: ['item'],
    },
    supplier: { fixed: true },
  })
  vi.mocked(confirm).mockResolvedValueOnce(true)
  fields.value.find(({ name }) => name === emptied)?.props.pick?.clear?.()
  expect(values).toMatchObject({ supplier: 3, item: [{}] })
  values.kind = 2
  await vi.waitFor(() =>
    expect(values).toEqual({ kind: 2, bill: '', supplier: '', payer: 3, remark: '急', item: [] }),
  )
})

test('fields that a document could have filled stay if none was ever chosen', () => {
  const fields = ref(
    ownFields({
      project: { title: '调入项目' },
      request: { title: '需用申请' },
      supplier: { title: '供应商' },
    }),
  )
  const values = reactive<Values>({ project: 1, request: '', supplier: 3, item: [{ name: '水泥' }] })
  const declared: AnyFields = {
    project: { from: 'project' },
    request: {
      from: 'material_put',
      needs: { project: '请先选择项目' },
      fills: { supplier: 'supplier' },
      clears: ['item'],
    },
  }
  connectFields(fields.value, values, declared, { rules: () => ({ supplier: 'hidden' }) })
  vi.mocked(openPicker).mockImplementationOnce((_picker, _query, take) => take([{ id: 2 }] as never))
  fields.value[0]?.props.pick?.open()
  expect(values).toEqual({ project: '2', request: '', supplier: 3, item: [{ name: '水泥' }] })
  expect(confirm).not.toHaveBeenCalled()
})

test('the known values of a choice are filled in before the rest arrives', async () => {
  const fields = ref(ownFields({ project: { title: '项目' }, manager: { title: '项目经理' } }))
  const values = reactive<Values>({ project: '', manager: 4 })
  const never = new Promise<Values>(() => {})
  connectFields(fields.value, values, {
    project: { from: 'project', fills: ({ manager_id }) => [{ manager: manager_id }, never] },
  })
  vi.mocked(openPicker).mockImplementationOnce((_, _query, take) => take([{ id: 3, manager_id: 7 }] as never))
  fields.value[0]?.props.pick?.open()
  await vi.waitFor(() => expect(values).toEqual({ project: '3', manager: 7 }))
})

describe('a receipt under a contract of a project', () => {
  const declared: AnyFields = {
    project: { from: 'project', clears: ['contract', 'item'] },
    contract: {
      from: 'construction_contract',
      fills: { project: 'project_id', payer: 'partya_unit', total: 'money' },
    },
    payer: { from: 'payer' },
    bill: { from: 'material_clearing', needs: { project: '请先选择项目' } },
    total: { fixed: true },
  }
  const blank = { project: '', contract: '', payer: '', bill: '', total: '', item: [] }
  function open(stored: Values) {
    const fields = ref(
      ownFields(Object.fromEntries(Object.keys(declared).map(name => [name, { title: name }]))),
    )
    const values = reactive<Values>({ ...blank, ...stored })
    connectFields(fields.value, values, declared)
    const pick = (name: string) => fields.value.find(field => field.name === name)?.props.pick
    const choose = (name: string, record: object) => {
      vi.mocked(openPicker).mockImplementationOnce((_picker, _query, take) => take([record] as never))
      pick(name)?.open()
      return { ...values }
    }
    return { values, choose, clear: (name: string) => pick(name)?.clear?.() }
  }
  const first = { id: 3, project_id: 1, partya_unit: 7, money: '50.00' }

  test.each<[string, Values, object, Values]>([
    [
      'of the same project keeps the bill',
      { project: 1, bill: 5 },
      first,
      { bill: 5, payer: 7, total: '50.00' },
    ],
    ['of another project clears the bill', { project: 2, bill: 5 }, first, { bill: '', project: 1 }],
    [
      'without a payer clears the old one',
      { project: 1, payer: 6 },
      { id: 4, project_id: 1 },
      { payer: '', total: '' },
    ],
  ])('choosing a contract %s', (_, stored, contract, expected) => {
    expect(open(stored).choose('contract', contract)).toMatchObject(expected)
  })

  test('keeps its payer when another project is chosen, but not when its contract is chosen again', () => {
    const { values, choose } = open({})
    choose('contract', first)
    values.payer = 8
    expect(choose('contract', first)).toMatchObject({ project: 1, payer: 7 })
    expect(choose('project', { id: 2 })).toMatchObject({
      project: '2',
      contract: '',
      payer: 7,
      total: '',
    })
  })

  test('keeps its other fields when its project is cleared and chosen again, or its contract is cleared', () => {
    const item = [{ name: '水泥' }]
    const { values, choose, clear } = open({ project: 1, bill: 5, item })
    choose('contract', first)
    clear('contract')
    expect(values).toMatchObject({ project: 1, payer: 7, total: '50.00' })
    clear('project')
    expect(values).toMatchObject({ project: '', bill: 5, item })
    expect(choose('project', { id: 1 })).toMatchObject({ project: '1', bill: 5, item })
    expect(confirm).not.toHaveBeenCalled()
  })

  test.each([false, true])('drops typed lines only when the user agrees: %s', async agrees => {
    vi.mocked(confirm).mockResolvedValueOnce(agrees)
    const { values, choose } = open({ project: 1, bill: 5, item: [{ name: '水泥' }] })
    choose('project', { id: 2 })
    await vi.waitFor(() => expect(confirm).toHaveBeenCalledOnce())
    await new Promise(done => setTimeout(done))
    expect([values.project, values.bill, values.item.length]).toEqual(agrees ? ['2', '', 0] : [1, 5, 1])
  })
})

import { expect, test, vi } from 'vitest'
import { nextTick, reactive, ref } from 'vue'
import { openPicker } from '@/forms/pickers'
import type { FormFieldSetting, Values } from '@/forms/types'
import { toast } from '@/platform/messages'
import { connectFields } from './connectFields'
import { ownFields } from './fields'
import { fillFields } from './values'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))
vi.mock('@/forms/pickers', async original => ({ ...(await original<object>()), openPicker: vi.fn() }))

const property = { title: '项目属性' }
const unit = { title: '联营单位' }

function open(stored: Values, unitName = '') {
  const fields = ref<FormFieldSetting[]>(ownFields({ property, joint_unit: unit }))
  const values = reactive<Values>({ ...stored })
  const field = fields.value[1] as FormFieldSetting
  field.props.title = unitName
  connectFields(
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
  return { fields, values, change }
}

test('an absent field is empty, and returns as it was stored', async () => {
  const { change } = open({ property: '1', joint_unit: 7 }, '青禾建设')
  expect(await change({ joint_unit: 8 })).toEqual([8, '青禾建设', false])
  expect(await change({ property: '0' })).toEqual(['', '', true])
  expect(await change({ property: '1' })).toEqual([7, '青禾建设', false])
})

test('a field that returns keeps what another record has filled in', async () => {
  const { fields, values, change } = open({ property: '0', joint_unit: '' })
  const fills = { property: 'property', joint_unit: 'joint_unit' }
  fillFields(fields.value, values, fills, { property: '1', joint_unit: 9, joint_unit_name: '远桥工程' })
  expect(await change({})).toEqual([9, '远桥工程', false])
  await change({ property: '0' })
  expect(await change({ property: '1' })).toEqual([9, '远桥工程', false])
})

test('the tap that takes an amount down to the largest allowed does not send it', () => {
  const fields = ref<FormFieldSetting[]>(ownFields({ pay: { title: '支付金额' } }))
  const values = reactive<Values>({ pay: '5000', open: '1000.00' })
  const capAmounts = connectFields(fields.value, values, { pay: { max: 'open' } })
  expect([capAmounts(), values.pay, capAmounts()]).toEqual([true, '1000.00', true])
  expect(toast).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('最多1000.00'))
  window.dispatchEvent(new Event('pointerdown'))
  expect([capAmounts(), values.pay]).toEqual([false, '1000.00'])
})

test('what was chosen for a field goes when it changes, with all that followed from the choice', async () => {
  const names = ['kind', 'bill', 'supplier', 'remark']
  const fields = ref(ownFields(Object.fromEntries(names.map(name => [name, { title: name }]))))
  const values = reactive<Values>({ kind: 1, bill: 2, supplier: 3, remark: '急' })
  connectFields(fields.value, values, {
    kind: {},
    bill: { from: 'material_put', needs: { kind: '请先选择源单类型' }, clears: ['supplier'] },
  })
  values.kind = 2
  await nextTick()
  expect(values).toEqual({ kind: 2, bill: '', supplier: '', remark: '急' })
})

test('a choice that moves a record to another project takes along what belonged to the old one', async () => {
  const names = ['project', 'contract', 'bill']
  const fields = ref(ownFields(Object.fromEntries(names.map(name => [name, { title: name }]))))
  const values = reactive<Values>({ project: 1, contract: '', bill: 5 })
  connectFields(fields.value, values, {
    project: { from: 'project', clears: ['contract'] },
    contract: { from: 'procurement_contract', fills: { project: 'project_id' } },
    bill: { from: 'material_clearing', needs: { project: '请先选择项目' } },
  })
  const choose = (contract: object) => {
    vi.mocked(openPicker).mockImplementationOnce((_picker, _query, take) => take([contract] as never))
    fields.value[1]?.props.pick?.open()
    return { ...values }
  }
  expect(choose({ id: 3, project_id: 1 })).toEqual({ project: 1, contract: '3', bill: 5 })
  expect(choose({ id: 4, project_id: 2 })).toEqual({ project: 2, contract: '4', bill: '' })
})

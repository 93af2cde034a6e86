import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { openPicker } from '@/forms/pickers'
import type { Values } from '@/forms/types'
import type { AnyFields } from '@/records/fields'
import { connectFields } from '@/records/form/connectFields'
import { ownFields } from '@/records/shown/pageFields'
import subcontract from './workBenchOnSite/pages/subletting/progress'
import visa from './workBenchProject/pages/visa'
import enrolmentFee from './workBenchTender/pages/enroll-money'
import invoiceOpen from './workFinance/pages/invoiceOpen'
import invoiceOuter from './workFinance/pages/invoiceOuter'
import invoiceReceive from './workFinance/pages/invoiceReceive'
import letterReceive from './workFinance/pages/letterReceive'
import projectPay from './workFinance/pages/projectPay'
import projectReceipt from './workFinance/pages/projectReceipt'
import receivable from './workFinance/pages/receivableReceipt'

vi.mock('@/platform/messages', () => ({ confirm: vi.fn(), toast: vi.fn() }))
vi.mock('@/forms/pickers', async original => ({ ...(await original<object>()), openPicker: vi.fn() }))
vi.mock('@/api', async original => ({
  ...(await original<object>()),
  listConstructionContracts: async () => ({ data: { list: [] } }),
}))
beforeEach(() => setActivePinia(createPinia()))

/** What a form holds of an earlier project when another one is chosen, which has no contract yet. */
test.each<[{ family: { name: string; fields?: object } }, field: string, gone: string[], filled: string[]]>([
  [projectReceipt, 'project_id', ['contract_id'], []],
  [projectPay, 'project_id', ['contract_id', 'source_bills_id'], ['contract_money', 'money', 'paid_money']],
  [invoiceOpen, 'project_id', ['contract_id'], []],
  [invoiceReceive, 'project_id', ['contract_id', 'contract_money', 'invoice_unit', 'open_invoice_money'], []],
  [invoiceOuter, 'project_id', ['contract_id'], ['amass_money']],
  [letterReceive, 'project_id', ['join_margin'], []],
  [receivable, 'project_id', [], []],
  [visa, 'project_id', ['construction_contract'], ['manager_id', 'owner_unit']],
  [subcontract, 'project_id', ['procurement_contract_id'], []],
  [enrolmentFee, 'tender_id', ['enroll_receive_id'], []],
])('$0.family.name', async ({ family }, name, gone, filled) => {
  const declared = (family.fields ?? {}) as AnyFields
  const names = [...new Set([...Object.keys(declared), ...filled])]
  const fields = ref(ownFields(Object.fromEntries(names.map(name => [name, { title: name }]))))
  const values = reactive<Values>(Object.fromEntries(names.map(name => [name, '1'])))
  const { finish } = connectFields(fields.value, values, declared)
  const told = new Proxy({}, { get: (_, key) => (key === 'id' ? 2 : 'new') })
  vi.mocked(openPicker).mockImplementationOnce((_picker, _query, take) => take([told] as never))
  fields.value.find(field => field.name === name)?.props.pick?.open()
  await finish().catch(() => {})
  const changed = Object.keys(values).filter(other => other !== name && values[other] !== '1')
  expect(changed.filter(other => values[other] === '').sort()).toEqual(gone)
  expect(changed.filter(other => values[other] !== '').sort()).toEqual(filled)
})

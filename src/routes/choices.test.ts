import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { reactive, ref } from 'vue'
import { openPicker } from '@/forms/pickers'
import type { Values } from '@/forms/types'
import type { RecordFamily } from '@/records/defineRecord'
import type { AnyFields } from '@/records/fields'
import { connectFields } from '@/records/form/connectFields'
import { ownFields } from '@/records/shown/pageFields'
import { request as wages } from './workBenchLabourservice/pages/payment'
import work from './workBenchLabourservice/pages/register'
import transfer from './workBenchOnSite/pages/material/allot'
import order from './workBenchOnSite/pages/material/buy'
import count from './workBenchOnSite/pages/material/check'
import settlement from './workBenchOnSite/pages/material/clearing'
import issue from './workBenchOnSite/pages/material/out'
import goodsBack from './workBenchOnSite/pages/material/refund_goods'
import stockBack from './workBenchOnSite/pages/material/refund_stock'
import subcontract from './workBenchOnSite/pages/subletting/progress'
import visa from './workBenchProject/pages/visa'
import enrolmentFee from './workBenchTender/pages/enroll-money'
import invoiceOpen from './workFinance/pages/invoiceOpen'
import invoiceOuter from './workFinance/pages/invoiceOuter'
import invoiceReceive from './workFinance/pages/invoiceReceive'
import letterReceive from './workFinance/pages/letterReceive'
import marginGive from './workFinance/pages/marginGive'
import projectPay from './workFinance/pages/projectPay'
import projectReceipt from './workFinance/pages/projectReceipt'
import receivable from './workFinance/pages/receivableReceipt'

vi.mock('@/platform/messages', () => ({ confirm: async () => true, toast: vi.fn() }))
vi.mock('@/forms/pickers', async original => ({ ...(await original<object>()), openPicker: vi.fn() }))
vi.mock('@/api', async original => ({
  ...(await original<object>()),
  listConstructionContracts: async () => ({ list: [] }),
  listTaxRates: async () => ({ list: [] }),
}))
beforeEach(() => setActivePinia(createPinia()))

/** Amounts that are 0 without a contract. */
const claimed = ['contract_money_alter', 'progress_apply_money', 'progress_check_money']

/**
 * The fields that become empty (`gone`) or get another value (`filled`) when another record is chosen, such as a
 * project that has no contract yet.
 */
test.each<[{ family: RecordFamily['family'] }, field: string, gone: string[], filled: string[]]>([
  [projectReceipt, 'project_id', ['contract_id'], []],
  [projectPay, 'project_id', ['contract_id', 'source_bills_id'], ['contract_money', 'money', 'paid_money']],
  [invoiceOpen, 'project_id', ['contract_id', 'contract_money', 'open_invoice_money'], []],
  [invoiceReceive, 'project_id', ['contract_id', 'contract_money', 'invoice_unit', 'open_invoice_money'], []],
  [invoiceOuter, 'project_id', ['contract_id'], ['amass_money']],
  [letterReceive, 'project_id', ['join_margin'], []],
  [marginGive, 'project_id', ['join_margin'], []],
  [receivable, 'project_id', [], []],
  [visa, 'project_id', ['construction_contract'], ['manager_id', 'owner_unit']],
  [subcontract, 'project_id', ['procurement_contract_id'], [...claimed, 'supplier']],
  [enrolmentFee, 'tender_id', ['enroll_receive_id'], []],
  [work, 'project_id', ['procurement_contract_id', 'supplier'], []],
  [wages, 'project_id', ['item', 'procurement_contract_id'], []],
  [issue, 'project_id', ['item', 'put_id'], []],
  [issue, 'put_id', [], []],
  [stockBack, 'out_id', ['item'], []],
  [goodsBack, 'put_id', ['item'], ['supplier']],
  [settlement, 'project_id', ['item', 'put_id'], []],
  [settlement, 'put_id', ['item'], []],
  [count, 'project_id', ['item'], []],
  [transfer, 'out_project_id', ['item'], []],
  [transfer, 'put_project_id', ['brauch_id', 'item'], []],
  [order, 'project_id', ['source_bills_id'], []],
])('$family.name', async ({ family }, name, gone, filled) => {
  const declared = (family.fields ?? {}) as AnyFields
  const names = [...new Set([...Object.keys(declared), ...gone, ...filled])]
  const inserted = Object.values(family.form?.inserts ?? {}).flatMap(rows => Object.values(rows))
  const kindOf = (name: string) => (inserted.includes(name) ? 'disabledInput' : 'input')
  const fields = ref(
    ownFields(Object.fromEntries(names.map(name => [name, { title: name, kind: kindOf(name) }]))),
  )
  // With `source` 1, the form of `work` hides the supplier. It has to be cleared nevertheless.
  const values = reactive<Values>(Object.fromEntries(['source', ...names].map(name => [name, '1'])))
  for (const table of Object.keys(family.form?.lines ?? {})) values[table] = ['1']
  const { finish } = connectFields(fields.value, values, declared, { rules: family.rules })
  const told = new Proxy({}, { get: (_, key) => (key === 'id' ? 2 : 'new') })
  vi.mocked(openPicker).mockImplementationOnce((_picker, _query, take) => take([told] as never))
  fields.value.find(field => field.name === name)?.props.pick?.open()
  await vi.waitFor(() => expect(values[name]).toBe('2'))
  await finish().catch(() => {})
  const changed = Object.keys(values).filter(other => other !== name && String(values[other]) !== '1')
  expect(changed.filter(other => String(values[other]) === '').sort()).toEqual(gone.sort())
  expect(changed.filter(other => String(values[other]) !== '').sort()).toEqual(filled)
})

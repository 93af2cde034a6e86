import { type Call, type Data, partner, pick } from './define'
import { needContract } from './ledger'

/* Shared by the types for subcontracting, leases and labour under a procurement contract. */

export const contract = pick('procurement_contract_id', '采购合同', 'procurement_contract')
export const supplier = pick('supplier', '供应商', partner)
export const contractNames = { procurement_contract_id: 'contract_name' }

const contractOf = ({ procurement_contract_id }: Data, call: Call) =>
  call.find('procurement_contract', procurement_contract_id)

export const checkContract = (values: Data, call: Call) =>
  needContract(call, 'procurement_contract', { ...values, contract_id: values.procurement_contract_id })

/** Sets the supplier to that of the contract, if there is one. */
export function takeSupplier(values: Data, call: Call) {
  checkContract(values, call)
  values.supplier = contractOf(values, call)?.supplier ?? values.supplier
}

/** The amount of the contract, and what has been claimed and assessed under it so far. */
export const contractFigures = {
  contract_money_alter: (record: Data, call: Call) => contractOf(record, call)?.contract_money ?? 0,
  progress_apply_money: (record: Data, call: Call) => contractOf(record, call)?.progress_apply_money ?? 0,
  progress_check_money: (record: Data, call: Call) => contractOf(record, call)?.progress_check_money ?? 0,
}

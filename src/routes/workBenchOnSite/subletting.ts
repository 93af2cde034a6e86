import type { Fields } from '@/records/fields'
import type { Amount, Rows } from '@/records/record'
import { type Contracted, contractFields, supplierOfContract } from '../projectFields'

/** A claim of a subcontractor, with the amounts of the contract. */
export interface Claim extends Contracted {
  filling_time: string
  contract_money_alter: Amount
  /** The totals that were claimed and assessed under the contract so far. */
  progress_apply_money: Amount
  progress_check_money: Amount
}

const { procurement_contract_id } = contractFields

export const claimFields = {
  ...contractFields,
  procurement_contract_id: {
    ...procurement_contract_id,
    fills: {
      supplier: 'supplier',
      contract_money_alter: 'contract_money',
      progress_apply_money: 'progress_apply_money',
      progress_check_money: 'progress_check_money',
    },
  },
  supplier: supplierOfContract,
  contract_money_alter: { fixed: true, value: 0 },
  progress_apply_money: { fixed: true, value: 0 },
  progress_check_money: { fixed: true, value: 0 },
} as const satisfies Fields<Claim>

/** The amounts of the contract; 0 if the server doesn't send them. */
export const claimFigures = {
  contract_money_alter: ({ contract_money_alter }: Claim) => contract_money_alter || 0,
  progress_apply_money: ({ progress_apply_money }: Claim) => progress_apply_money || 0,
  progress_check_money: ({ progress_check_money }: Claim) => progress_check_money || 0,
}

export const claimRows: Rows<Claim> = {
  劳务分包方: 'supplier',
  '合同金额(元)': 'contract_money_alter',
  '累计已申报金额(元)': 'progress_apply_money',
  '累计已核对金额(元)': 'progress_check_money',
}

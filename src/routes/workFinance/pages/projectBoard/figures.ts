import type { Amount } from '@/records/family'

/** Money under the contracts of a project, and without one. */
export interface Split {
  con_money: Amount
  money: Amount
}
export interface Figures {
  water_list: Partial<
    Record<
      'pro_inc_subject_type' | 'pro_exp_subject_type' | 'withhold_subject_type' | 'retainage_subject_type',
      { total_money: Amount }
    >
  >
  construction_contract: Amount
  procurement_contract: Amount
  receipt_money: Split
  pay_money: Split
  open_invoice: Split
  receive_invoice: Split
}

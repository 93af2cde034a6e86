import type { Fields } from '@/records/fields'
import type { Amount, Attachment, Filed, Id, Rows } from '@/records/record'
import { grantStatusLabels, optionsOf, yesNoLabels } from '@/utils/labels'

/* Monthly salaries: the office creates the sheet, finance pays it, and each employee confirms their own line. */

export interface SalaryLine {
  staff_id: Id
  username: string
  firm_id: Id
  firm_name: string
  department_id: Id
  department_name: string
  salary_explain: string
  work_days: Amount
  base_pay_money: Amount
  overtime_money: Amount
  perf_money: Amount
  bonus_money: Amount
  insure_money: Amount
  mantax_money: Amount
  borrow_money: Amount
  withhold_money: Amount
  /** Without the bonus, before deductions. */
  dealwith_money: Amount
  paid_money: Amount
  remark: string
}
type Total = 'overtime' | 'perf' | 'bonus' | 'insure' | 'mantax' | 'borrow' | 'withhold' | 'dealwith' | 'paid'
export interface SalarySheet extends Filed, Record<`total_${Total}_money`, Amount> {
  salary_year: Id
  salary_month: Id
  /** The planned date of payment. */
  grant_time: string
  register_man_num: number
  need_confirm: number
  grant_status: number
  salary_item: SalaryLine[]

  pay_time: string
  funds_type: Id
  pay_type: Id
  firm_account: Id
  pay_attachment_id: string
  pay_attachment_list?: Attachment[]
}

export const sheetFields: Fields<SalarySheet> = {
  need_confirm: { options: optionsOf(yesNoLabels) },
  grant_status: { options: optionsOf(grantStatusLabels) },
}

export const salaryTotals = {
  加班费合计: 'total_overtime_money',
  绩效合计: 'total_perf_money',
  奖金合计: 'total_bonus_money',
  保险合计: 'total_insure_money',
  个税扣除合计: 'total_mantax_money',
  借款合计: 'total_borrow_money',
  扣款合计: 'total_withhold_money',
  应发合计: 'total_dealwith_money',
  实发合计: 'total_paid_money',
} as const satisfies Rows<SalarySheet>

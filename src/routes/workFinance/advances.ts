import type { Amount } from '@/records/record'
import { difference } from '@/utils/money'

/** What the holder of an advance still owes: what was paid, without what he has claimed or repaid. */
export const debtOf = (advance: { paid_money: Amount; deduction_money: Amount; redund_money: Amount }) =>
  difference(advance.paid_money, advance.deduction_money, advance.redund_money)

import type { Amount } from '@/records/record'
import { difference } from '@/utils/money'

/** The open amount of an advance: what was paid, minus what was deducted from claims or repaid. */
export const debtOf = (advance: { paid_money: Amount; deduction_money: Amount; redund_money: Amount }) =>
  difference(advance.paid_money, advance.deduction_money, advance.redund_money)

import type { Action, Amount, Filed } from '@/records/family'

interface Payable extends Filed {
  money: Amount
  pay_status: number
}

/** Into the payments of an approved application. */
export const payButtons = (navTitle: string): Action<Payable>[] => [
  {
    text: '支付',
    color: '#95d475',
    right: 'financeManagement/pay/billsPay/add',
    when: pay => Boolean(pay.btn?.is_pay) && !Number(pay.pay_status),
    opens: 'workFinance/pages/billsPay/form',
    query: pay => ({ payId: pay.id, navTitle, money: pay.money }),
  },
  {
    text: '支付记录',
    right: 'financeManagement/pay/billsPay',
    when: pay => pay.approve_status === 99,
    opens: 'workFinance/pages/billsPay/index',
    query: pay => ({ payId: pay.id, navTitle }),
  },
]

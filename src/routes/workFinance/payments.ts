import type { Action } from '@/records/actions'
import { defineRecord } from '@/records/defineRecord'
import type { Card, Family } from '@/records/family'
import type { Amount, Filed, Id } from '@/records/record'
import { approved } from '@/records/states'
import { optionsOf, payCompletionLabels } from '@/utils/labels'
import { difference, sum } from '@/utils/money'

interface Payment extends Filed {
  title: string
  finance_pay_id: Id
  /** The open amount of the application. */
  money: Amount
  the_pay_money: Amount
  pay_money: Amount
  apply_money: Amount
  paid_money: Amount
  firm_account: Id
  pay_time: string
  pay_type_name: string
  payer_unit_name: string
  remark: string
  attachment_id: string
}

const right = 'financeManagement/pay/billsPay'

/** The pages of payments: for most applications, and for advances. */
type Folder = 'workFinance/pages/billsPay' | 'workFinance/pages/imprestApply/components/pay'

interface Own extends Pick<Family<Payment>, 'api' | 'calls' | 'list'> {
  folder: Folder
  /** The fields with the id and the full amount of the application. */
  application: 'finance_pay_id' | 'imprest_id'
  due: 'pay_money' | 'apply_money'
  card: Card<Payment>
}

/** Declares the payments that were made for applications, and the form for a new one. */
export const definePayments = ({ folder, application, due, list, ...own }: Own) =>
  defineRecord<Payment>({
    ...own,
    name: '支付',
    right,
    titles: { detail: '支付记录详情' },

    given: ({ payId, navTitle = '', money }) => ({
      titles: { list: `${navTitle}支付列表`, form: [`${navTitle}支付`, '支付编辑'] },
      body: { [application]: payId },
      values: { money },
    }),

    computed: {
      money: payment => difference(payment[due], payment.paid_money),
      // Only the user's rights decide whether a payment can be edited.
      btn: ({ btn }) => ({ ...btn, is_edit: 1 }),
    },

    list: { ...list, fresh: true, readOnly: true },

    form: {
      closes: true,
      fields: {
        money: { title: '未支付金额(元)', kind: 'disabledInput', required: true },
        the_pay_money: {
          title: '本次支付金额(元)',
          kind: 'inputNumber',
          required: true,
          value: '',
          max: 'money',
        },
        firm_account: { title: '支付账户', required: true, from: 'account' },
        pay_time: { title: '交易日期', kind: 'datePicker', required: true },
        remark: { title: '备注', kind: 'textarea' },
        attachment_id: { title: '附件', kind: 'CustomFileUpload' },
      },
    },

    detail: {
      edits: payment => ({
        payId: payment.finance_pay_id,
        money: sum(payment.money, payment.the_pay_money),
      }),
    },
  })

/** An application for money, which can be paid in several parts. */
export interface Payable extends Filed {
  title: string
  payer_unit: Id
  funds_type: Id
  pay_type: Id
  pay_money: Amount
  paid_money: Amount
  /** The open amount. */
  money: Amount
  pay_status: number
  last_pay_time: string
}
export const unpaid = ({ pay_money, paid_money }: Payable) => difference(pay_money, paid_money)
export const payableFields = {
  pay_type: { from: 'pay_type' },
  pay_status: { options: optionsOf(payCompletionLabels) },
} as const

/** The buttons for the payments of an approved application. `completed` is its status once it is fully paid. */
export const payButtons = (
  navTitle: string,
  folder: Folder = 'workFinance/pages/billsPay',
  completed = 1,
): Action<Pick<Payable, keyof Filed | 'money' | 'pay_status'>>[] => [
  {
    text: '支付',
    color: '#95d475',
    right: `${right}/add`,
    when: pay => Boolean(pay.btn?.is_pay) && (pay.pay_status || 0) < completed,
    opens: `${folder}/form`,
    query: pay => ({ payId: pay.id, navTitle, money: pay.money }),
  },
  {
    text: '支付记录',
    plain: true,
    right,
    when: approved(),
    opens: `${folder}/index`,
    query: pay => ({ payId: pay.id, navTitle }),
  },
]

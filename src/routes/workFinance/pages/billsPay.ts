import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/family'
import { difference, sum } from '@/utils/money'

interface Payment extends Filed {
  title: string
  finance_pay_id: Id
  /** What is open of the application. */
  money: Amount
  the_pay_money: Amount
  pay_money: Amount
  paid_money: Amount
  firm_account: Id
  pay_time: string
  pay_type_name: string
  payer_unit_name: string
  remark: string
  attachment_id: string
}

export default defineRecord<Payment>({
  name: '支付',
  api: '/finance/bills_pay',
  right: 'financeManagement/pay/billsPay',
  titles: { detail: '支付记录详情' },

  given: ({ payId, navTitle = '', money }) => ({
    titles: { list: `${navTitle}支付列表`, form: [`${navTitle}支付`, '支付编辑'] },
    body: { finance_pay_id: payId },
    values: { money },
  }),

  computed: { money: payment => difference(payment.pay_money, payment.paid_money) },

  card: {
    title: 'title',
    rows: [
      { 交易金额: 'the_pay_money', 支付方式: 'pay_type_name' },
      { 资金账户: 'firm_account' },
      { 交易对象: 'payer_unit_name' },
      { 交易日期: 'pay_time', 经办人: 'creator_name' },
    ],
  },

  list: { deletes: 'flagged', fresh: true, readOnly: true },

  form: {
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
    buttons: [
      {
        text: '编辑',
        right: 'financeManagement/pay/billsPay/edit',
        opens: 'workFinance/pages/billsPay/form',
        query: payment => ({
          id: payment.id,
          payId: payment.finance_pay_id,
          money: sum(payment.money, payment.the_pay_money),
        }),
      },
    ],
  },
})

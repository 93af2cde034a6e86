import { definePayments } from '../payments'

export default definePayments({
  folder: 'workFinance/pages/billsPay',
  api: '/finance/bills_pay',
  application: 'finance_pay_id',
  due: 'pay_money',
  list: { deletes: 'flagged' },
  card: {
    title: 'title',
    rows: [
      { 交易金额: 'the_pay_money', 支付方式: 'pay_type_name' },
      { 资金账户: 'firm_account' },
      { 交易对象: 'payer_unit_name' },
      { 交易日期: 'pay_time', 经办人: 'creator_name' },
    ],
  },
})

import { definePayments } from '../../../payments'

export default definePayments({
  folder: 'workFinance/pages/imprestApply/components/pay',
  api: '/finance/imprest_apply',
  calls: { list: 'pay_list/list', look: 'pay_look', add: 'pay_add', edit: 'pay_edit', del: 'pay_del' },
  application: 'imprest_id',
  due: 'apply_money',
  card: {
    rows: [
      { 交易金额: 'the_pay_money', 支付方式: 'pay_type_name' },
      { 资金账户: 'firm_account' },
      { 交易日期: 'pay_time', 经办人: 'creator_name' },
    ],
  },
})

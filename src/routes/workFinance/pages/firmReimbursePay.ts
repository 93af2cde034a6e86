import { defineRecord } from '@/records/defineRecord'
import { company } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { type Claim, claimant, expenses } from '../claims'
import { payableFields, payButtons, unpaid } from '../payments'

export default defineRecord<Claim>({
  marking: 'firm_reimburse_pay',
  name: '公司费用报销',
  api: '/finance/firm_reimburse_pay',
  right: 'financeManagement/pay/firmReimbursePay',

  computed: { money: unpaid },

  fields: {
    ...payableFields,
    payer_unit: claimant,
    funds_type: { from: 'other_exp_subject', kept: true },
    pay_type: { from: 'pay_type', kept: true },
  },

  card: {
    title: 'title',
    badge: approvalBadge,
    rows: [
      { 支付方式: 'pay_type', 已支付金额: 'paid_money' },
      { 支付状态: 'pay_status', 未支付金额: 'money' },
      { 最后支付日期: 'last_pay_time', 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  form: {
    title: ['payer_unit', 'pay_money'],
    lines: { reimburse_list: { ...expenses, totals: { pay_money: 'the_money' } } },
  },

  detail: {
    tables: { reimburse_list: { ...expenses, optional: true } },
    inserts: { 7: { 已支付金额: 'paid_money', 未支付金额: 'money', 支付状态: 'pay_status' } },
    buttons: payButtons('公司费用报销'),
  },
})

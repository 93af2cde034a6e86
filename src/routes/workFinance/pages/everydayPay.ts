import { defineRecord } from '@/records/defineRecord'
import { company } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { type Payable, payableFields, payButtons, unpaid } from '../payments'

interface EverydayPay extends Payable {
  payer_unit_name: string
}

export default defineRecord<EverydayPay>({
  marking: 'everyday_pay',
  name: '日常付款',
  api: '/finance/everyday_pay',
  right: 'financeManagement/pay/everydayPay',

  computed: { money: unpaid },

  fields: {
    ...payableFields,
    payer_unit: { from: 'payer' },
    funds_type: { from: 'other_exp_subject' },
  },

  card: {
    title: 'title',
    badge: approvalBadge,
    rows: [
      { 支付方式: 'pay_type', 已支付金额: 'paid_money' },
      { 支付状态: 'pay_status', 未支付金额: 'money' },
      { 付款对象: 'payer_unit_name' },
      { 最后支付日期: 'last_pay_time', 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  form: { title: ['payer_unit', 'pay_money'] },

  detail: {
    inserts: { 7: { 已支付金额: 'paid_money', 未支付金额: 'money', 支付状态: 'pay_status' } },
    buttons: payButtons('日常付款'),
  },
})

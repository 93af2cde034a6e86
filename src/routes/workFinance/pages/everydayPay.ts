import { approvalBadge } from '@/records/badges'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/family'
import { company } from '@/records/texts'
import { optionsOf, payCompletionLabels } from '@/utils/labels'
import { difference } from '@/utils/money'
import { payButtons } from '../payments'

interface EverydayPay extends Filed {
  title: string
  payer_unit: Id
  payer_unit_name: string
  funds_type: Id
  pay_type: Id
  pay_type_name: string
  pay_money: Amount
  paid_money: Amount
  money: Amount
  pay_status: number
  last_pay_time: string
}

export default defineRecord<EverydayPay>({
  marking: 'everyday_pay',
  name: '日常付款',
  api: '/finance/everyday_pay',
  right: 'financeManagement/pay/everydayPay',

  computed: { money: pay => difference(pay.pay_money, pay.paid_money) },

  fields: {
    payer_unit: { from: 'payer' },
    funds_type: { from: 'other_exp_subject' },
    pay_type: { from: 'pay_type' },
    pay_status: { options: optionsOf(payCompletionLabels) },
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

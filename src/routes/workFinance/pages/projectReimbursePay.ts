import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { capped, difference } from '@/utils/money'
import { debtOf } from '../advances'
import { type Claim, claimant, expenses } from '../claims'
import { withoutNotified } from '../notified'
import { payableFields, payButtons, unpaid } from '../payments'

interface ProjectClaim extends Claim {
  project_id: Id
  reimburse_money: Amount
  /** 7: part of the claim is deducted from an advance. */
  source_bills_type: Id
  source_bills_id: Id
  imprest_use_content: string
  deduction_money: Amount
}

const isOfAdvance = ({ source_bills_type }: ProjectClaim) => Number(source_bills_type) !== 0

export default defineRecord<ProjectClaim>({
  marking: 'project_reimburse_pay',
  name: '项目费用报销',
  api: '/finance/project_reimburse_pay',
  right: 'financeManagement/pay/projectReimbursePay',

  computed: { money: unpaid },

  fields: {
    ...payableFields,
    project_id: { from: 'project', kept: true },
    payer_unit: claimant,
    funds_type: { from: 'funds_type', kept: true },
    pay_type: { from: 'pay_type', kept: true },
    // In the form, `money` is the open amount of the advance.
    source_bills_id: { from: 'imprest_apply', kept: true, fills: { money: debtOf } },
    deduction_money: {
      kind: 'inputNumber',
      max: ({ reimburse_money, money }) => capped(reimburse_money, money),
    },
  },
  rules(claim) {
    const link = isOfAdvance(claim) ? undefined : 'hidden'
    return { source_bills_id: link, money: link, deduction_money: link, pay_money: link }
  },

  card: {
    title: 'title',
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 支付方式: 'pay_type', 已支付金额: 'paid_money' },
      { 支付状态: 'pay_status', 未支付金额: 'money' },
      { 关联备用金: claim => claim.imprest_use_content || '否' },
      { 最后支付日期: 'last_pay_time', 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  form: {
    inserts: { 6: { 剩余待还款金额: 'money' } },
    computed: {
      pay_money: claim => difference(claim.reimburse_money, isOfAdvance(claim) ? claim.deduction_money : 0),
    },
    title: ['project_id', 'payer_unit', 'pay_money'],
    lines: { reimburse_list: { ...expenses, totals: { reimburse_money: 'the_money' } } },
  },

  detail: {
    tables: { reimburse_list: { ...expenses, optional: true } },
    fields: withoutNotified('project_reimburse_pay'),
    inserts: {
      12: {
        已支付金额: 'paid_money',
        未支付金额: claim => (isOfAdvance(claim) ? claim.money : undefined),
        支付状态: 'pay_status',
      },
    },
    buttons: payButtons('项目费用报销'),
  },
})

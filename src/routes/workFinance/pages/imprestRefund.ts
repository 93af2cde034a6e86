import { defineRecord } from '@/records/defineRecord'
import { type Amount, type Attachment, company, type Filed, type Id } from '@/records/record'
import { approvalBadge, approved } from '@/records/states'
import { optionsOf, reachStatusLabels } from '@/utils/labels'
import { money } from '@/utils/money'
import { debtOf } from '../advances'

interface Repayment extends Filed {
  funds_type: Id
  imprest_id: Id
  project_id: Id
  /** The open amount of the advance before this repayment. */
  paid_money: Amount
  refund_money: Amount
  pay_type: Id
  bank_account: string
  bank: string
  firm_account: Id
  remark: string
  attachment_id: string
  margin_type: Id
  reach_status: number
  reach_time: string
  reach_remark: string
  reach_man_name: string
  reach_attachment_list: Attachment[]
}

export default defineRecord<Repayment>({
  marking: 'imprest_refund',
  name: '备用金还款',
  api: '/finance/imprest_refund',
  right: 'financeManagement/imprest/imprestRefund',
  titles: { list: '备用金还款' },

  given: ({ marginType = 1 }) => ({ values: { margin_type: marginType } }),

  fields: {
    funds_type: { from: 'pro_inc_subject' },
    imprest_id: {
      from: 'imprest_apply',
      fills: { project_id: 'project_id', paid_money: debtOf },
    },
    project_id: { from: 'project', fixed: true },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
    reach_status: { options: optionsOf(reachStatusLabels) },
  },
  rules: () => ({ margin_type: 'hidden' }),

  card: {
    title: ({ reach_man_name, reach_time, refund_money }) =>
      [reach_man_name || '未还款', reach_time, `${money(refund_money || 0)}(元)`].filter(Boolean).join('_'),
    badge: approvalBadge,
    rows: [
      { 关联备用金: 'imprest_id' },
      { 支付方式: 'pay_type', 到账状态: 'reach_status' },
      { 还款人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  form: {
    fields: {
      funds_type: { title: '款项类型', required: true },
      imprest_id: { title: '关联备用金申请', required: true },
      project_id: { title: '项目名称' },
      paid_money: { title: '剩余待还金额', kind: 'disabledInput', value: '0.00' },
      refund_money: { title: '还款金额(元)', kind: 'inputNumber', required: true, max: 'paid_money' },
      pay_type: { title: '支付方式' },
      bank_account: { title: '还款账户/账户' },
      bank: { title: '开户行' },
      firm_account: { title: '收款账户', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
      margin_type: { title: '类别' },
    },
  },

  detail: {
    blocks: ({ reach_status, reach_time, reach_remark, reach_attachment_list }) => [
      reach_status === 1 && {
        title: '确认到账信息',
        rows: {
          到账状态: '已到账',
          到账日期: reach_time,
          到账备注: reach_remark,
          支付附件: reach_attachment_list,
        },
      },
    ],
    buttons: [
      {
        text: '确认到账',
        right: 'financeManagement/imprest/imprestRefund/reach',
        when: approved({ reach_status: 0 }),
        opens: 'workFinance/pages/imprestRefund/components/reach',
      },
    ],
  },
})

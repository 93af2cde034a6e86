import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { useUserStore } from '@/store/user'
import { approveStatusLabels, labelOf, optionsOf, payStatusLabels, refundStatusLabels } from '@/utils/labels'
import { difference, money, sum } from '@/utils/money'
import { debtOf } from '../advances'
import { payButtons } from '../payments'

interface Settlement {
  id: Id
  approve_status: number
  creator_name: string
  pay_type_name: string
}
interface Repayment extends Settlement {
  funds_type_name: string
  reach_man_name: string
  refund_money: Amount
  remark: string
  reach_time: string
}
interface Deduction extends Settlement {
  deduction_money: Amount
  title: string
  createtime: string
}
interface Advance extends Filed {
  creator: Id
  /** Serves as the title. */
  use_content: string
  funds_type: Id
  project_id: Id
  project_name: string
  apply_money: Amount
  pay_type: Id
  bank_account: string
  bank: string
  remark: string
  attachment_id: string
  margin_type: Id
  pay_status: number
  paid_money: Amount
  money: Amount
  refund_status: number
  redund_money: Amount
  deduction_money: Amount
  /** Only for the search: the date of the application. */
  time: string
  refund_item: Repayment[]
  deduction_item: Deduction[]
}

const status = ({ approve_status }: Settlement) => labelOf(approveStatusLabels, approve_status)

export default defineRecord<Advance>({
  marking: 'imprest_apply',
  name: '备用金申请',
  api: '/finance/imprest_apply',
  right: 'financeManagement/imprest/imprestApply',
  titles: { list: '备用金申请' },

  given: ({ marginType = 1 }) => ({ values: { margin_type: marginType } }),
  computed: { money: advance => difference(advance.apply_money, advance.paid_money) },

  fields: {
    creator: { from: 'staff' },
    funds_type: { from: 'funds_type', kept: true },
    project_id: { from: 'project' },
    pay_type: { from: 'pay_type', kept: true },
    pay_status: { options: optionsOf(payStatusLabels) },
    refund_status: { options: optionsOf(refundStatusLabels) },
  },
  rules: () => ({ margin_type: 'hidden' }),

  card: {
    title: 'use_content',
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 支付方式: 'pay_type', 支付状态: 'pay_status' },
      { '已支付金额(元)': advance => sum(advance.paid_money), 还款状态: 'refund_status' },
      {
        '已还款金额(元)': advance => sum(advance.redund_money),
        '冲抵金额(元)': advance => sum(advance.deduction_money),
      },
      { '剩余待还金额(元)': debtOf, 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  form: {
    fields: {
      funds_type: { title: '款项类型', required: true },
      project_id: { title: '项目名称', required: true },
      apply_money: { title: '申请金额(元)', kind: 'inputNumber', required: true },
      pay_type: { title: '支付方式', required: true },
      bank_account: { title: '收款账户', required: true },
      bank: { title: '收款账户开户行' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
      margin_type: { title: '类别' },
    },
    computed: {
      use_content: ({ project_name, apply_money, bank_account }) =>
        [project_name, money(apply_money), bank_account, useUserStore().userInfo?.username].join('_'),
    },
  },

  detail: {
    inserts: { 3: { '已支付金额(元)': 'paid_money', '未支付金额(元)': 'money', 支付状态: 'pay_status' } },
    tables: {
      refund_item: {
        title: '备用金还款明细',
        columns: {
          审批状态: status,
          款项类型: 'funds_type_name',
          还款人: 'reach_man_name',
          支付方式: 'pay_type_name',
          还款金额: 'refund_money',
          还款说明: 'remark',
          还款日期: 'reach_time',
          经办人: 'creator_name',
        },
        opens: ({ id }) => ['imprest_refund', id],
      },
      deduction_item: {
        title: '备用金抵用明细',
        columns: {
          审批状态: status,
          报销申请人: 'creator_name',
          支付方式: 'pay_type_name',
          '本次抵用金额(元)': 'deduction_money',
          报销说明: 'title',
          报销申请日期: 'createtime',
        },
        opens: ({ id }) => ['project_reimburse_pay', id],
      },
    },
    buttons: payButtons('备用金申请', 'workFinance/pages/imprestApply/components/pay', 2),
  },
})

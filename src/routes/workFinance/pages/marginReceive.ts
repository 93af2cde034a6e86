import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import {
  labelOf,
  marginPayStatusLabels,
  marginReceiveStatusLabels,
  marginTypeLabels,
  optionsOf,
} from '@/utils/labels'
import { marginProject } from '../margin'

interface Given {
  project_name: string
  margin_type: number
  payer_unit_name: string
  status: number
  pay_time: string
  margin_money: Amount
  creator_name: string
  remark: string
}
interface DepositReceived extends Filed {
  title: string
  margin_type: number
  project_id: Id
  payer_unit: Id
  funds_type: Id
  pay_type: Id
  firm_account: Id
  margin_money: Amount
  status: number
  pay_time: string
  /** Only for the search: the same as `pay_time`. */
  time: string
  creator: Id
  /** The deposits that the company has paid from this one. */
  margin_give: Given[]
}

export default defineRecord<DepositReceived>({
  marking: 'margin_receive',
  name: '保证金收取',
  api: '/finance/margin_receive',
  right: 'financeManagement/margin/marginReceive',
  titles: { list: '保证金收取' },

  given: ({ id, marginType = 1 }) => ({
    preset: { margin_type: '2' },
    values: id ? {} : { margin_type: marginType },
  }),

  fields: {
    margin_type: { options: optionsOf(marginTypeLabels), clears: ['project_id'] },
    project_id: marginProject,
    payer_unit: { from: 'payer' },
    funds_type: { from: 'other_inc_subject' },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
    status: {
      options: optionsOf({ 1: '已收取', 2: '已返还' }),
      shows: ({ status }) => labelOf(marginReceiveStatusLabels, status),
    },
  },

  card: {
    title: 'title',
    rows: [
      { 保证金类别: 'margin_type', 支付方式: 'pay_type' },
      { 项目名称: 'project_id' },
      { 支付状态: 'status', 到账日期: 'pay_time' },
      { 登记时间: 'createtime' },
      { 所属公司: company },
    ],
  },

  form: { title: ['project_id', 'payer_unit', 'margin_money'] },

  detail: {
    tables: {
      margin_give: {
        title: '关联保证金缴纳',
        columns: {
          项目名称: 'project_name',
          保证金类别: given => labelOf(marginTypeLabels, given.margin_type),
          付款对象: 'payer_unit_name',
          支付状态: given => labelOf(marginPayStatusLabels, given.status),
          支付日期: 'pay_time',
          支付金额: 'margin_money',
          申请人: 'creator_name',
          备注: 'remark',
        },
      },
    },
  },
})

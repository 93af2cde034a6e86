import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { useUserStore } from '@/store/user'
import { marginReturnStatusLabels, marginTypeLabels, optionsOf } from '@/utils/labels'
import { money } from '@/utils/money'
import { type Movement, move, movement } from '../margin'

interface DepositReturned extends Filed {
  title: string
  /** The deposit that is given back. */
  join_margin: Id
  margin_type: number
  margin_money: Amount
  project_id: Id
  project_name: string
  payer_unit: Id
  payer_unit_name: string
  bank_account: string
  bank: string
  pay_type: Id
  remark: string
  attachment_id: string
  status: number
  /** Only for the search. */
  funds_type: Id
  pay_list?: Movement[]
}

export default defineRecord<DepositReturned>({
  marking: 'margin_return',
  name: '保证金返还',
  api: '/finance/margin_return',
  right: 'financeManagement/margin/marginReturn',
  titles: { list: '保证金返还' },

  given: ({ id, marginType = 1 }) => ({ values: id ? {} : { margin_type: marginType } }),

  fields: {
    join_margin: {
      from: 'margin_receive',
      fills: {
        margin_type: 'margin_type',
        margin_money: 'margin_money',
        project_id: 'project_id',
        payer_unit: 'payer_unit',
      },
    },
    margin_type: { options: optionsOf(marginTypeLabels), fixed: true },
    project_id: {
      from: ({ margin_type }) => (Number(margin_type) === 1 ? 'tender_project' : 'project'),
      fixed: true,
    },
    payer_unit: { from: 'payer', fixed: true },
    pay_type: { from: 'pay_type' },
    funds_type: { from: 'other_inc_subject' },
    status: { options: optionsOf(marginReturnStatusLabels) },
  },

  card: {
    title: 'title',
    badge: approvalBadge,
    rows: [
      { 保函类别: 'margin_type' },
      { 项目名称: 'project_name' },
      { 支付方式: 'pay_type', 支付状态: 'status' },
      { 到账金额: 'margin_money' },
      { 所属公司: company },
    ],
  },

  form: {
    fields: {
      join_margin: { title: '关联保证金收取', required: true },
      margin_type: { title: '保证金类别', kind: 'radio', required: true },
      margin_money: { title: '返还金额(元)', kind: 'inputNumber', required: true },
      project_id: { title: '项目名称', required: true },
      payer_unit: { title: '付款对象', required: true },
      bank_account: { title: '账户/账号' },
      bank: { title: '开户行' },
      pay_type: { title: '到账方式', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    computed: {
      title: ({ project_name, payer_unit_name, margin_money }) =>
        [project_name, payer_unit_name, money(margin_money), useUserStore().userInfo?.username].join('_'),
    },
  },

  detail: {
    blocks: ({ pay_list = [] }) => pay_list.map(movement('支付信息')),
    buttons: [move('支付', 0, '保证金返还')],
  },
})

import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { letterReceiveStatusOptions, marginLetterTypeLabels, optionsOf } from '@/utils/labels'
import { marginProject } from '../margin'

interface LetterFee extends Filed {
  title: string
  margin_type: number
  project_id: Id
  project_name: string
  /** Only for the search. */
  tender_id: Id
  /** The letter that the fee was paid for. */
  join_margin: Id
  payer_unit: Id
  /** The amount of the letter. */
  margin_money: Amount
  /** The fee that was received. */
  procedure_money: Amount
  funds_type: Id
  pay_type: Id
  firm_account: Id
  status: number
}

export default defineRecord<LetterFee>({
  marking: 'margin_letter_receive',
  name: '保函费收取',
  api: '/finance/letter_receive',
  right: 'tender/tenderMoney/letterReceive',
  titles: { form: '保函收取', approval: '保函收取' },

  // Some servers have a single field for the fee and the amount of the letter.
  computed: { procedure_money: ({ procedure_money, margin_money }) => procedure_money || margin_money },

  fields: {
    margin_type: { options: optionsOf(marginLetterTypeLabels), clears: ['project_id'] },
    project_id: { ...marginProject, clears: ['join_margin'] },
    tender_id: { from: 'tender_project' },
    join_margin: {
      from: 'margin_letter',
      query: ({ project_id, margin_type }) => ({ project_id, margin_type }),
      fills: { margin_money: 'margin_money', procedure_money: 'procedure_money' },
    },
    payer_unit: { from: 'joint_unit' },
    funds_type: { from: 'other_inc_subject' },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
    status: { options: letterReceiveStatusOptions },
  },

  card: {
    title: 'title',
    rows: [
      { 项目名称: 'project_name' },
      { 保函类型: 'margin_type', 款项类型: 'funds_type' },
      { 到账金额: 'procedure_money', 到账方式: 'pay_type' },
      { 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },
  form: { title: ['project_id', 'payer_unit', 'margin_money'] },
})

import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { optionsOf } from '@/utils/labels'
import { ofContract } from '../contracts'

interface ProjectReceipt extends Filed {
  title: string
  project_id: Id
  contract_id: Id
  is_contract: number
  payer_unit: Id
  payer_unit_name: string
  funds_type: Id
  pay_type: Id
  firm_account: Id
  receipt_money: Amount
  receipt_time: string
}

export default defineRecord<ProjectReceipt>({
  marking: 'project_receipt',
  name: '项目收款',
  api: '/finance/project_receipt',
  right: 'financeManagement/receipt/projectReceipt',

  given: ofContract,

  fields: {
    project_id: { from: 'project', clears: ['contract_id'] },
    contract_id: {
      from: 'construction_contract',
      query: ({ project_id }) => ({ project: project_id }),
      fills: { project_id: 'project_id', payer_unit: 'partya_unit' },
    },
    is_contract: { options: optionsOf({ 1: '否', 2: '是' }) },
    payer_unit: { from: 'payer' },
    funds_type: { from: 'pro_inc_subject' },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
  },

  card: {
    title: 'title',
    rows: [
      { 关联项目: 'project_id' },
      { 合同名称: 'contract_id' },
      { 到账方式: 'pay_type', 到账日期: 'receipt_time' },
      { 付款方: 'payer_unit_name' },
      { 经办人: 'creator_name' },
      { 所属公司: company },
    ],
  },

  list: { deletes: 'any' },
  form: { title: ['project_id', 'payer_unit', 'receipt_money'] },
  detail: { applicant: false },
})

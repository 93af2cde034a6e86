import type { Action } from '@/records/actions'
import type { Card } from '@/records/family'
import type { Fields } from '@/records/fields'
import type { Amount, Filed, Id, Rows } from '@/records/record'
import { approved, contractBadge } from '@/records/states'
import { optionsOf, procurementTypeLabels, signStatusOptions, yesNoLabels } from '@/utils/labels'
import { yuan } from '@/utils/money'
import type { Route } from '@/utils/pageTable'

/** The fields that all contracts of a project have. */
interface Contract extends Filed {
  contract_name: string
  project_id: Id
  project_name: string
  contract_type: number
  contract_money: Amount
  contract_money_alter: Amount
  signer_status: number
  signer_time: string
  /** Only for the search: the same as `signer_time`. */
  time: string
  partyb_signer: Id
  signer_address: string
  attachment_id: string
}

export interface ConstructionContract extends Contract {
  partya_unit: Id
  duration: string
  exceed_penalty: Id
}
export interface ProcurementContract extends Contract {
  contract_nature: number
  supplier: Id
  pay_type: Id
  money_alter: Amount
  payment_amount_apply: Amount
  payment_amount: Amount
  open_invoice_money: Amount
}

const signer_status = { options: signStatusOptions }
export const constructionFields: Fields<ConstructionContract> = {
  project_id: {
    from: 'project',
    query: () => ({ build_pact_sign: '0' }),
    fills: { contract_money: 'project_money', duration: 'duration', partya_unit: 'owner_unit' },
    fixed: 'edit',
  },
  partya_unit: { from: 'owner' },
  contract_type: { options: optionsOf({ 1: '总包合同', 2: '分包合同' }) },
  exceed_penalty: { options: optionsOf(yesNoLabels) },
  signer_status,
  createtime: { range: ['reach_time_start', 'reach_time_end'] },
}
export const procurementFields: Fields<ProcurementContract> = {
  project_id: { from: 'project' },
  supplier: { from: 'supplier' },
  pay_type: { from: 'pay_type' },
  contract_nature: { options: optionsOf({ 1: '总价合同', 2: '固定单价合同', 3: '定额计价合同' }) },
  contract_type: { options: optionsOf(procurementTypeLabels) },
  signer_status,
  createtime: { range: ['reach_time_start', 'reach_time_end'] },
}

/** Actions of an approved contract: change it by a further contract, or sign it. */
export const contractActions = (
  api: string,
  signer: string,
  changes: { text: string; opens: Route },
): Action<Contract>[] => [
  {
    ...changes,
    color: '#01aa3f',
    when: approved(),
    query: contract => ({ projectId: contract.project_id, id: contract.id }),
  },
  {
    text: '合同签订',
    color: '#f89207',
    when: approved({ signer_status: 0 }),
    asks: {
      url: `${api}/signed`,
      fields: {
        partyb_signer: { title: signer, kind: 'userNameSelect' },
        signer_time: { title: '签订日期', kind: 'datePicker' },
        signer_address: { title: '签订地址' },
        attachment_id: { title: '附件', kind: 'CustomFileUpload' },
      },
      done: '变更成功',
    },
  },
]

/** The card of a contract in pickers and lists. The rows of `filed` come before the company. */
export const plainContract = <T extends Contract>(kind: Rows<T> = {}, ...filed: Rows<T>[]): Card<T> => ({
  tags: ['signer_status'],
  rows: [
    { 项目名称: 'project_name' },
    { 申请人: 'creator_name', ...kind },
    { 合同金额: contract => yuan(contract.contract_money), 签订日期: 'signer_time' },
    { 变更后金额: contract => yuan(contract.contract_money_alter) },
    ...filed,
    { 所属公司: 'firm_name' },
  ],
})
export const contractCard = <T extends Contract>(kind: Rows<T>): Card<T> => ({
  ...plainContract(kind, { 登记时间: 'createtime' }),
  title: 'contract_name',
  badge: contractBadge,
})

import { defineRecord } from '@/records/defineRecord'
import { type Amount, type Attachment, company, type Filed, type Id } from '@/records/record'
import { approvalBadge, approved } from '@/records/states'
import { optionsOf, outerBusinessStatusLabels } from '@/utils/labels'
import { yuan } from '@/utils/money'
import { contractOfProject } from '../../projectFields'
import { contractOf } from '../contracts'

export interface OuterBusiness extends Filed {
  project_id: Id
  contract_id: Id
  contract_name: string
  contract_unit: Id
  contract_unit_name: string
  principal: Id
  principal_name: string
  contract_money: Amount
  /** The total of the project's earlier certificates. */
  amass_money: Amount
  invoice_money: Amount
  invoice_type: number
  address: string
  start_time: string
  end_time: string
  status: number
  outer_issuer: Id
  outer_issuer_name: string
  invoice_time: string
  issue_remark: string
  issue_attachment_id: string
  issue_attachment_list: Attachment[]
  cancel_man: Id
  cancel_man_name: string
  cancel_time: string
  cancel_remark: string
}

export default defineRecord<OuterBusiness>({
  marking: 'outer_business',
  name: '外经证',
  api: '/finance/outer_business',
  right: 'financeManagement/invoice/outer',

  fields: {
    project_id: {
      from: 'project',
      fills: ({ id, outer_money, principal, principal_name }) => [
        { amass_money: outer_money || 0 },
        contractOf(id).then(contract => {
          if (!contract) return {}
          const { contract_name, contract_money, partya_unit, partya_unit_name } = contract
          return {
            principal,
            principal_name: String(principal_name),
            contract_id: contract.id,
            contract_name,
            contract_money,
            contract_unit: partya_unit,
            contract_unit_name: partya_unit_name,
          }
        }),
      ],
    },
    contract_id: {
      from: 'construction_contract',
      ...contractOfProject,
      fills: { contract_money: 'contract_money', contract_unit: 'partya_unit' },
    },
    contract_unit: { from: 'owner' },
    invoice_type: { options: optionsOf({ 1: '电子版', 2: '纸质版' }) },
    status: { options: optionsOf(outerBusinessStatusLabels) },
  },

  card: {
    title: ({ address, invoice_money }) => `${address ?? ''}_${yuan(invoice_money)}`,
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 经营地址: 'address' },
      { '合同金额(元)': 'contract_money' },
      { '本次金额(元)': 'invoice_money' },
      { 开始时间: 'start_time', 结束时间: 'end_time' },
      { 状态: 'status', 状态变更时间: 'invoice_time' },
      { 申请人: 'creator_name', 开具人: 'outer_issuer_name' },
      { 所属公司: company },
      { 申请时间: 'createtime' },
    ],
  },

  detail: {
    blocks: certificate => [
      certificate.status > 0 && {
        title: '开具信息',
        rows: {
          开具人: certificate.outer_issuer_name,
          开具日期: certificate.invoice_time,
          开具备注: certificate.issue_remark,
          开具附件: certificate.issue_attachment_list,
        },
      },
      certificate.status > 1 && {
        title: '核销信息',
        rows: {
          核销人: certificate.cancel_man_name,
          核销日期: certificate.cancel_time,
          核销备注: certificate.cancel_remark,
        },
      },
    ],
    buttons: [
      {
        text: '开具',
        right: 'financeManagement/invoice/outer/issueBtn',
        when: approved({ status: 0 }),
        opens: 'workFinance/pages/invoiceOuter/components/issue',
      },
      {
        text: '核销',
        right: 'financeManagement/invoice/outer/cancelBtn',
        when: approved({ status: 1 }),
        opens: 'workFinance/pages/invoiceOuter/components/cancel',
      },
    ],
  },
})

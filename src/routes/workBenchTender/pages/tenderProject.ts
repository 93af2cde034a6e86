import { defineRecord } from '@/records/defineRecord'
import type { Amount, Attachment, Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { type Tender, tenderFields, tenderRules, withPartner } from '../tender'

export interface TenderProject extends Tender {
  tender_type: Id
  tender_type_name: string
  owner_unit_name: string
  manager_name: string
  contract_money: Amount
  creator: Id
  bid_clerk: Id
  bid_clerk_name: string
  tender_time: string
  tender_money: Amount
  tender_explain: string
  tender_file_list: Attachment[]
}

export default defineRecord<TenderProject>({
  marking: 'tender_project',
  name: '商机线索',
  api: '/tender/project',
  right: 'tender/project',

  fields: {
    ...tenderFields,
    tender_type: { from: 'tender_type' },
    principal: { self: true },
    tender_time: { range: ['tender_start_time', 'tender_end_time'] },
  },

  rules: tenderRules,

  card: {
    title: 'project_name',
    badge: approvalBadge,
    tags: ['project_type', 'tender_type'],
    rows: [
      { 业务负责人: 'principal', 项目经理: 'manager_name' },
      { 工程造价: 'contract_money', 标书员: 'bid_clerk' },
      { 建设单位: 'owner_unit_name' },
      { 登记人: 'creator_name', 登记时间: 'createtime' },
    ],
  },

  list: {
    actions: [
      {
        text: '修订',
        color: '#f89207',
        when: ({ btn }) => Boolean(btn?.is_update),
        opens: 'workBenchTender/pages/update-tender/form',
        query: ({ id }) => ({ tender_id: id, navNum: 1 }),
      },
    ],
  },

  form: { fields: withPartner('tender_project') },

  detail: {
    below: () => import('./tenderProject/Actions.vue'),
    buttons: [
      {
        text: '修订记录',
        plain: true,
        right: 'tender/project/update',
        opens: 'workBenchTender/pages/update-tender/index',
      },
    ],
  },
})

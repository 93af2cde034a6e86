import { approvalBadge } from '@/records/badges'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Attachment, Filed, Id } from '@/records/family'
import { loadFields, ownFields } from '@/records/fields'
import { bidOpenTypeOptions, tenderPropertyOptions } from '@/utils/labels'

export interface TenderProject extends Filed {
  project_name: string
  project_type: Id
  tender_type: Id
  tender_type_name: string
  bidding_type: Id
  bid_open_type: Id
  property: Id
  owner_unit: Id
  owner_unit_name: string
  joint_unit: Id
  location: string
  principal: Id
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

/** Not every server has a field for the partner of a joint bid in its settings. */
async function fields() {
  const found = await loadFields('tender_project')
  if (!found.some(({ name }) => name === 'joint_unit'))
    found.splice(7, 0, ...ownFields({ joint_unit: { title: '联营单位' } }))
  return found
}

export default defineRecord<TenderProject>({
  marking: 'tender_project',
  name: '商机线索',
  api: '/tender/project',
  right: 'tender/project',

  fields: {
    project_type: { from: 'project_type' },
    tender_type: { from: 'tender_type' },
    bidding_type: { from: 'bidding_type' },
    bid_open_type: { options: bidOpenTypeOptions },
    property: { options: tenderPropertyOptions },
    owner_unit: { from: 'owner' },
    joint_unit: { from: 'joint_unit' },
    location: { kind: 'location' },
    principal: { self: true },
    tender_time: { range: ['tender_start_time', 'tender_end_time'] },
  },

  rules: ({ property }) => ({ joint_unit: String(property) === '1' ? undefined : 'absent' }),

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

  form: { fields },

  detail: {
    below: () => import('./tenderProject/Actions.vue'),
    buttons: [
      {
        text: '修订记录',
        right: 'tender/project/update',
        opens: 'workBenchTender/pages/update-tender/index',
      },
    ],
  },
})

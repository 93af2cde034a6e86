import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Id } from '@/records/family'

interface TenderProject {
  id: Id
  project_name: string
  project_type: Id
  project_type_name: string
  tender_type: Id
  tender_type_name: string
  principal_name: string
  manager_name: string
  contract_money: Amount
  bid_clerk_name: string
  owner_unit_name: string
  firm_id: Id
}

export default definePickers({
  index: picker<TenderProject>({
    title: '投标项目选择',
    event: 'choose-tender-project',
    url: '/tender/project/list',
    shown: 'project_name',
    card: {
      tags: ['project_type_name', 'tender_type_name'],
      rows: [
        { 业务负责人: 'principal_name', 项目经理: 'manager_name' },
        { 工程造价: 'contract_money', 标书员: 'bid_clerk_name' },
        { 建设单位: 'owner_unit_name' },
      ],
    },
    search: {
      tender_type: { title: '项目状态', from: 'tender_type' },
      project_type: { title: '项目类型', from: 'project_type' },
      project_name: { title: '项目名称' },
      firm_id: { title: '所属公司' },
    },
    filter: ({ is_update }) => ({ approve_status: 99, is_update }),
    starts: {
      marking: 'tender_update',
      opens: 'workBenchTender/pages/update-tender/form',
      query: ({ id }) => ({ tender_id: id, navNum: 2 }),
    },
  }),
})

import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workBenchTender/pages/tenderProject'), {
    title: '投标项目选择',
    card: {
      tags: ['project_type', 'tender_type'],
      rows: [
        { 业务负责人: 'principal', 项目经理: 'manager_name' },
        { 工程造价: 'contract_money', 标书员: 'bid_clerk' },
        { 建设单位: 'owner_unit_name' },
      ],
    },
    search: {
      tender_type: { title: '项目状态' },
      project_type: { title: '项目类型' },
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

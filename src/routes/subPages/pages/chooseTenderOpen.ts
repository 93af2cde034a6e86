import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workBenchTender/pages/open_bid'), {
    title: '开标登记选择',
    card: {
      tags: ['project_type_name', 'tender_type'],
      rows: [
        { 开标结果: 'tender_type', 项目类型: 'project_type_name' },
        { 业务负责人: 'principal_name', 项目经理: 'manager_name' },
        { '投标报价(元)': 'quoted_money', 标书员: 'bid_clerk_name' },
        { 结算状态: 'clearing_status' },
      ],
    },
    search: { project_name: { title: '投标项目名称' }, firm_id: { title: '所属公司' } },
    filter: { approve_status: 99 },
  }),
})

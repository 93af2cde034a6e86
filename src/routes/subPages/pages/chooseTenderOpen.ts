import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Id } from '@/records/family'
import { clearingStatusOptions } from '@/utils/labels'

interface BidOpening {
  id: Id
  project_name: string
  project_type_name: string
  tender_type_name: string
  principal_name: string
  manager_name: string
  quoted_money: Amount
  bid_clerk_name: string
  clearing_status: number
  firm_id: Id
}

export default definePickers({
  index: picker<BidOpening>({
    title: '开标登记选择',
    event: 'choose-tender-open',
    url: '/tender/open_bid/list',
    shown: 'project_name',
    card: {
      tags: ['project_type_name', 'tender_type_name'],
      rows: [
        { 开标结果: 'tender_type_name', 项目类型: 'project_type_name' },
        { 业务负责人: 'principal_name', 项目经理: 'manager_name' },
        { '投标报价(元)': 'quoted_money', 标书员: 'bid_clerk_name' },
        { 结算状态: 'clearing_status' },
      ],
    },
    fields: { clearing_status: { options: clearingStatusOptions } },
    search: { project_name: { title: '投标项目名称' }, firm_id: { title: '所属公司' } },
    filter: { approve_status: 99 },
  }),
})

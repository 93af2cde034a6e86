import { definePickers, picker } from '@/records/definePicker'
import type { Filed, Id } from '@/records/family'

interface Team extends Filed {
  team_name: string
  supplier: Id
  supplier_name: string
  principal_name: string
  team_phone: string
  worker_count: number
}

export default definePickers({
  index: picker<Team>({
    title: '班组选择',
    event: 'choose-team',
    url: '/labourservice/team/list',
    shown: 'team_name',
    card: {
      rows: [
        { 关联供应商: team => (team.supplier ? team.supplier_name : undefined) },
        { 班组负责人: 'principal_name', 联系电话: 'team_phone' },
        { 班组人数: 'worker_count' },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { supplier: { from: 'supplier' } },
    search: 'labour_team',
  }),
})

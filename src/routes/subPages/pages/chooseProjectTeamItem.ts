import { definePickers, picker } from '@/records/definePicker'
import type { Id } from '@/records/record'

interface ProjectTeam {
  id: Id
  team_name: string
  supplier: Id
  supplier_name: string
  principal: Id
  principal_name: string
  team_phone: string
}

export default definePickers({
  index: picker<ProjectTeam>({
    title: '项目班组明细选择',
    url: '/labourservice/project_team/item',
    announces: true,
    several: true,
    card: {
      rows: [
        { 关联供应商: team => (team.supplier ? team.supplier_name : undefined) },
        { 班组负责人: 'principal_name' },
        { 联系电话: 'team_phone' },
      ],
    },
    search: {
      team_name: { title: '班组名称' },
      principal: { title: '班组负责人', from: 'staff' },
      team_phone: { title: '联系电话' },
    },
    flat: true,
    filter: ({ project_id = '' }) => ({ project_id }),
  }),
})

import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { today } from '@/utils/dates'
import { labourRanges } from '../../searchedDates'
import { stayColumns, stayFields } from '../stay'

interface ProjectTeam extends Filed {
  project_id: Id
  remark: string
  attachment_id: string
  team_count: number
  team_name: string
  item: Line[]
}
/** A labour team, with its leader and phone number for this project. */
interface Line {
  team_id: Id
  team_name: Id
  supplier_name: Id
  principal: Id
  principal_name: Id
  team_phone: Id
  start_time: Id
  end_time: Id
}

export default defineRecord<ProjectTeam>({
  marking: 'labour_project_team',
  name: '项目班组',
  api: '/labourservice/project_team',
  right: 'labourService/manage/projectTeam',
  titles: { list: '项目班组', approval: '项目班组管理' },

  fields: { ...labourRanges, project_id: { from: 'project' } },

  card: {
    title: 'project_id',
    rows: [
      { 班组数量: 'team_count' },
      { 关联班组: 'team_name' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'any' },

  form: {
    fields: {
      project_id: { title: '项目名称', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    lines: {
      item: {
        title: '项目班组',
        key: 'team_id',
        live: true,
        columns: {
          关联班组: 'team_name',
          关联供应商: 'supplier_name',
          班组负责人: 'principal_name',
          联系方式: 'team_phone',
          ...stayColumns,
        },
        add: [
          {
            text: '班组导入',
            from: 'team',
            row: ({ id, start_time, end_time, ...team }) => ({
              team_id: id,
              team_name: team.team_name,
              supplier_name: team.supplier_name,
              principal: team.principal,
              principal_name: team.principal_name,
              team_phone: team.team_phone,
              start_time: start_time || today(),
              end_time: end_time || '',
            }),
          },
        ],
        editor: {
          fields: {
            principal: { title: '班组负责人', from: 'staff' },
            team_phone: { title: '联系方式' },
            ...stayFields,
          },
        },
      },
    },
  },
})

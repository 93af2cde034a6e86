import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { today } from '@/utils/dates'
import { projectStatusOptions } from '@/utils/labels'
import { labourRanges } from '../../searchedDates'
import { stayColumns, stayFields } from '../stay'
import { contactColumns, ofWorker, type WorkerLine } from '../workers'

interface ProjectRoster extends Filed {
  project_id: Id
  project_number: string
  remark: string
  attachment_id: string
  project_type_name: string
  project_status: number
  principal_name: string
  roster_count: number
  team_count: number
  type_count: number
  item: Line[]
}
interface Line extends WorkerLine {
  roster_id: Id
  team_name: Id
  start_time: string
  end_time: string
}

const newLine = (roster_id: Id, worker: WorkerLine, team_name: Id): Line => ({
  roster_id,
  ...ofWorker(worker),
  team_name,
  start_time: today(),
  end_time: '',
})

export default defineRecord<ProjectRoster>({
  marking: 'labour_project_roster',
  name: '项目花名册',
  api: '/labourservice/project_roster',
  right: 'labourService/manage/projectRoster',
  titles: { list: '项目花名册', approval: '项目花名册管理' },

  fields: {
    ...labourRanges,
    project_id: { from: 'project', fills: { project_number: 'project_number' } },
    project_status: { options: projectStatusOptions },
  },

  card: {
    title: 'project_id',
    rows: [
      { 项目分类: 'project_type_name', 项目状态: 'project_status' },
      { 项目负责人: 'principal_name', 工人数量: 'roster_count' },
      { 班组数量: 'team_count', 工种数量: 'type_count' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'any' },

  form: {
    fields: {
      project_id: { title: '项目名称', required: true },
      project_number: { title: '项目编号', fixed: true },
      remark: { title: '工作内容', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    lines: {
      item: {
        title: '花名册成员',
        key: 'roster_id',
        live: true,
        columns: { ...contactColumns, 班组: 'team_name', ...stayColumns },
        add: [
          {
            text: '项目班组',
            when: ({ project_id }) => Boolean(project_id),
            from: 'project_team',
            query: ({ project_id }) => ({ project_id }),
            row: ({ man_item, team_name }) => man_item.map(man => newLine(man.roster_id, man, team_name)),
          },
          {
            text: '工人信息',
            from: 'worker',
            row: worker => newLine(worker.id, worker, worker.team_name),
          },
        ],
        editor: { title: '成员', fields: stayFields },
      },
    },
  },
})

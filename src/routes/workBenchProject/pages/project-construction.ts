import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { approvalBadge } from '@/records/states'

interface SiteLog extends Filed {
  construction_time: string
  project_id: Id
  project_name: string
  principal: string
  man_number: Amount
  weather: string
  temp: Amount
  content: string
  case: string
  remark: string
  attachment_id: string
}

export default defineRecord<SiteLog>({
  marking: 'construction_log',
  name: '施工日志',
  api: '/project/construction',
  right: 'projectManagement/projectCnstruction',
  titles: { detail: '施工日志查看' },

  card: {
    title: 'project_name',
    badge: approvalBadge,
    rows: [
      { 负责人: ({ principal }) => principal, 施工日期: 'construction_time' },
      { 所属公司: 'department_name' },
    ],
  },

  form: {
    fields: {
      construction_time: { title: '施工日期', kind: 'datePicker', required: true },
      project_id: { title: '关联项目', required: true, from: 'project' },
      principal: { title: '施工负责人', required: true },
      man_number: { title: '施工人数(人)', kind: 'inputNumber', required: true },
      weather: { title: '天气情况' },
      temp: { title: '温度', kind: 'inputNumber', signed: true },
      content: { title: '施工内容', kind: 'textarea' },
      case: { title: '进度情况', kind: 'textarea' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },

  detail: { applicant: false },
})

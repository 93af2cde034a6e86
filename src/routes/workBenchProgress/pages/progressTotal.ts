import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/family'

interface Plan extends Filed {
  project_id: Id
  compile_time: string
  duration: Amount
  plan_start_time: string
  plan_end_time: string
  remark: string
  attachment_id: string
}

export default defineRecord<Plan>({
  marking: 'progress_total',
  name: '总进度计划',
  api: '/project/progress/total',
  right: 'progress/progressMan/progressPlan',

  detail: {
    fields: {
      project_id: { title: '项目名称', required: true, from: 'project', opens: 'project_list' },
      compile_time: { title: '编制日期', kind: 'datePicker', required: true },
      duration: { title: '工期(天)', kind: 'inputNumber' },
      plan_start_time: { title: '计划开始时间', kind: 'datePicker', required: true },
      plan_end_time: { title: '计划结束时间', kind: 'datePicker', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },
})

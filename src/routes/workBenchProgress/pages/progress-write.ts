import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/family'

interface Report extends Filed {
  /** The task that is reported on. */
  proress_son_id: Id
  start_time: string
  end_time: string
  build_days: Amount
  org_progress: Amount
  pla_progress: Amount
  filling_time: string
  this_progress: Amount
  remark: string
  attachment_id: string
}

export default defineRecord<Report>({
  marking: 'progress_write',
  name: '进度填报',
  api: '/project/progress/write',
  right: 'progress/progressMan/progressPlan/progressTotal/fillIn',

  detail: {
    edits: report => ({ progree_id: report.proress_son_id }),
    fields: {
      start_time: { title: '实际开始时间', kind: 'datePicker' },
      end_time: { title: '实际结束时间', kind: 'datePicker' },
      build_days: { title: '实际施工天数' },
      org_progress: { title: '本次填报前进度%' },
      pla_progress: { title: '计划应完成比例%' },
      filling_time: { title: '填报日期', kind: 'datePicker' },
      this_progress: { title: '填报当前进度%' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/record'
import { optionsOf } from '@/utils/labels'
import { reportTypeLabels, type WorkReport } from '../reports'

interface Schedule extends Filed {
  plan_start_time: string
  plan_end_time: string
  execute_status: number
  schedule: string
}

export const report = defineRecord<WorkReport>({
  name: '汇报',
  api: '/admin/report',
  right: '',
  pages: { list: 'my_report', form: 'report_form' },

  form: {
    fields: {
      report_type: {
        title: '汇报类型',
        kind: 'radio',
        required: true,
        options: optionsOf(reportTypeLabels, String),
      },
      report_content: { title: '汇报详情', kind: 'textarea', required: true },
      trail_plan: { title: '明日计划', kind: 'textarea', required: true },
      report_man: { title: '汇报对象', required: true, from: 'staff', query: () => ({ type: 'checkbox' }) },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },
})

export const schedule = defineRecord<Schedule>({
  name: '日程',
  api: '/admin/schedule',
  right: '',
  pages: { list: 'my_schedule', form: 'schedule_form' },

  form: {
    fields: {
      plan_start_time: { title: '计划开始时间', kind: 'datePicker', required: true },
      plan_end_time: { title: '计划结束时间', kind: 'datePicker', required: true },
      execute_status: {
        title: '状态',
        kind: 'radio',
        required: true,
        value: 1,
        options: optionsOf({ 1: '待办', 2: '已办' }, String),
      },
      schedule: { title: '日程内容', kind: 'textarea', required: true },
    },
  },
})

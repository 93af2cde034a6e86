import { defineRecord } from '@/records/defineRecord'
import { today } from '@/utils/dates'
import { daysWith, type Report } from '../tasks'

export default defineRecord<Report>({
  marking: 'progress_write',
  name: '进度填报',
  api: '/project/progress/write',
  right: 'progress/progressMan/progressPlan/progressTotal/fillIn',
  titles: { approval: '总进度计划' },

  form: {
    fields: {
      start_time: { title: '实际开始时间', kind: 'datePicker', required: true },
      end_time: { title: '实际结束时间', kind: 'datePicker' },
      duration: { title: '实际施工天数', kind: 'disabledInput', value: '0' },
      filling_time: {
        title: '填报日期',
        kind: 'datePicker',
        required: true,
        value: today,
      },
      this_progress: { title: '填报当前进度%', kind: 'inputNumber' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    inserts: { 3: { '本次填报前进度%': 'org_progress', '计划应完成比例%': 'pla_progress' } },
    computed: {
      duration: ({ start_time, end_time, duration }) =>
        start_time && end_time ? daysWith(start_time, end_time) : duration,
    },
  },

  detail: {
    edits: report => ({ progree_id: report.proress_son_id }),
    inserts: {},
    fields: {
      start_time: { title: '实际开始时间', kind: 'datePicker' },
      end_time: { title: '实际结束时间', kind: 'datePicker' },
      build_days: { title: '实际施工天数', shows: ({ build_days, duration }) => build_days || duration },
      org_progress: { title: '本次填报前进度%' },
      pla_progress: { title: '计划应完成比例%' },
      filling_time: { title: '填报日期', kind: 'datePicker' },
      this_progress: { title: '填报当前进度%' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
  },
})

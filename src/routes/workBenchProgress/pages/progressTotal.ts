import { defineRecord } from '@/records/defineRecord'
import { stateField } from '@/records/states'
import { dateLib, formatDate } from '@/utils/dates'
import { projectStatusBadges } from '@/utils/labels'
import { daysWith, type Plan, type Task, taskFields } from '../tasks'

export default defineRecord<Plan>({
  marking: 'progress_total',
  name: '总进度计划',
  api: '/project/progress/total',
  right: 'progress/progressMan/progressPlan',
  titles: { list: '进度计划', form: ['进度计划新增', '总进度计划编辑'], detail: '进度计划详情' },

  fields: {
    project_id: { from: 'project', query: () => ({ projess_plan: 0 }) },
    project_status: stateField('project_status', projectStatusBadges),
  },

  card: {
    title: 'project_name',
    tags: ['project_status'],
    rows: [
      { '': plan => `${plan.plan_start_time} - ${plan.plan_end_time}` },
      { 计划工期: plan => `${plan.duration}天` },
    ],
  },

  form: {
    fields: {
      project_id: { title: '项目名称', required: true },
      compile_time: { title: '编制日期', kind: 'datePicker', required: true },
      duration: { title: '工期(天)', kind: 'inputNumber' },
      plan_start_time: { title: '计划开始时间', kind: 'datePicker', required: true },
      plan_end_time: { title: '计划结束时间', kind: 'datePicker', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    // The order matters: a new start date moves the end date and keeps the duration.
    computed: {
      plan_end_time: ({ plan_start_time, plan_end_time, duration }) =>
        plan_start_time
          ? formatDate(dateLib(plan_start_time).add(Number(duration) || 0, 'day'))
          : plan_end_time,
      duration({ plan_start_time, plan_end_time, duration }) {
        if (!plan_start_time || !plan_end_time) return duration
        const days = dateLib(plan_end_time).diff(plan_start_time, 'day')
        // Don't overwrite a number that is being typed, such as "2.".
        return Math.round(Number(duration) || 0) === days ? duration : days
      },
    },
  },
})

export const task = defineRecord<Task>({
  marking: 'progress_son',
  name: '计划明细',
  api: '/project/progress/son',
  right: 'progress/progressMan/progressPlan/progressTotal',
  titles: { approval: '总进度计划' },
  pages: { form: 'detail-form' },
  given: ({ id, progress_id, pid, p_name, project_name }) => ({
    body: { progress_id },
    ...(!id && { values: { pid: pid || 0, pid_name: p_name, project_name } }),
  }),

  fields: { project_id: { opens: 'project_list' } },

  form: {
    fields: {
      project_name: { title: '项目名称', kind: 'disabledInput', required: true },
      ...taskFields,
    },
    computed: {
      // A task without a parent is at the top level.
      pid: ({ pid, pid_name }) => (pid_name ? pid : 0),
      duration: ({ start_time, end_time, duration }) =>
        start_time && end_time ? daysWith(start_time, end_time) : duration,
    },
  },

  detail: {
    edits: ({ progress_id }) => ({ progress_id }),
    fields: {
      project_id: { title: '项目名称' },
      task_name: { title: '任务名称' },
      pid_name: { title: '上级任务' },
      start_time: { title: '计划开始日期' },
      end_time: { title: '计划结束日期' },
      duration: { title: '计划工期(天)' },
      principal_name: { title: '负责人' },
      describe: { title: '计划描述', kind: 'textarea' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    below: () => import('./progressTotal/Reports.vue'),
  },
})

import type { AnyOwnFields } from '@/records/fields'

/** The fields of the task that a report shows below its name. */
export const shownFields: AnyOwnFields = {
  pid_name: { title: '上级任务', kind: 'disabledInput' },
  start_time: { title: '计划开始时间', kind: 'disabledInput' },
  end_time: { title: '计划结束时间', kind: 'disabledInput' },
  duration: { title: '计划工期（天）', kind: 'disabledInput' },
  principal_name: { title: '负责人', kind: 'disabledInput' },
  describe: { title: '计划描述', kind: 'disabledInput' },
  remark: { title: '备注', kind: 'disabledInput' },
}

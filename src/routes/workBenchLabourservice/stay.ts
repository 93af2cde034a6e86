/* When a team or a worker enters and leaves a project. */

export const stayColumns = { 进场日期: 'start_time', 退场日期: 'end_time' } as const
export const stayFields = {
  start_time: { title: '进场日期', kind: 'datePicker', required: true },
  end_time: { title: '退场日期', kind: 'datePicker' },
} as const

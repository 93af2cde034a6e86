import type { AnyPicker } from '@/records/definePicker'

/** Lists the approved documents of the project for which the picker was opened. */
export const approvedOfProject = {
  without: ['project_id', 'approve_status'],
  filter: ({ project_id }) => ({ project_id, approve_status: 99 }),
} satisfies Partial<AnyPicker>

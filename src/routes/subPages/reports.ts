import type { Filed } from '@/records/record'

/** A work report for colleagues. */
export interface WorkReport extends Filed {
  report_type: number
  report_content: string
  trail_plan: string
  report_man: string
  report_man_name: string
  attachment_id: string
}

export const reportTypeLabels = { 1: '日报', 2: '周报', 3: '月报' }

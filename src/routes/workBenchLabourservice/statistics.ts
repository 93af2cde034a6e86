import { h } from 'vue'
import type { AnyReport } from '@/records/defineReport'
import type { Part } from '@/records/family'
import type { OwnField } from '@/records/fields'
import type { AnyRecord, Rows } from '@/records/record'
import { labelOf, payStatusLabels } from '@/utils/labels'

/** A tab with statistics about a team or a worker, depending on `key`. `amounts` are shown above the table. */
export const statistics =
  (key: 'team_id' | 'roster_id', report: AnyReport, amounts?: Rows<AnyRecord>): Part =>
  async () => {
    const { default: Statistics } = await import('./Statistics.vue')
    const Shown = ({ record }: { record: AnyRecord }) =>
      h(Statistics, { report: { ...report, paged: true, body: { [key]: record.id } }, amounts })
    Shown.props = ['record']
    return { default: Shown }
  }

/** The total wages over all projects. */
export const wageSums: Rows<AnyRecord> = {
  '用工累计工资（元）': 'total_total_wage',
  '已结算总合计（元）': 'total_paid_wage',
  '剩余未结算（元）': 'total_residue_wage',
}

/** A search field for a date range. `from` and `to` are the names of its ends in the request. */
export const days = (what: string, from: string, to: string): OwnField<AnyRecord> => ({
  title: `${what}日期`,
  placeholder: `${what}开始 至 ${what}结束`,
  kind: 'dateRange',
  range: [from, to],
  days: true,
})
export const searchedProject: OwnField<AnyRecord> = {
  title: '项目',
  from: 'project',
  shows: 'project_name',
}
export const payStatus = ({ paid_status }: AnyRecord) => labelOf(payStatusLabels, paid_status)

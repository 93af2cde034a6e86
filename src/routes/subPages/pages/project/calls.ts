import { requestApi } from '@/api'
import { type ListPage, recordApi } from '@/api/records'
import type { Amount, AnyRecord, Id } from '@/records/family'

export const getProject = async (id: string) => (await recordApi<AnyRecord>('/project/project').look(id)).data

const statistics = async <T>(path: string, project_id: string, more?: object) => {
  const url = `/project/project/statis/${path}`
  return (await requestApi<T>({ url, method: 'POST', data: { project_id, ...more } })).data
}

/** What came in, was paid, held back and taken off, each with the subjects of such money. */
export type Trades = Record<
  'pro_inc_subject_type' | 'pro_exp_subject_type' | 'retainage_subject_type' | 'withhold_subject_type',
  { total_money: Amount; list: { id: Id; name: string }[] }
>
export const getTrades = (project: string) => statistics<Trades>('trade_type', project)
export const getInvoiceTotals = (project: string) =>
  statistics<Record<string, Amount>>('invoice/list', project, { page: 1, page_size: 9999, invoice_unit: '' })

/** Some lists tell the number of their records as `count`. */
export const counted = <T>({ list, total, count = 0 }: Partial<ListPage<T>> & { count?: number }) => ({
  list: list ?? [],
  total: total ?? count,
})

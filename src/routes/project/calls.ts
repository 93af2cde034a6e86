import { readApi } from '@/api'
import { type ListPage, recordApi } from '@/api/records'
import type { Amount, AnyRecord, Id } from '@/records/family'

export const getProject = async (id: Id) => (await recordApi<AnyRecord>('/project/project').look(id)).data

export function getInvoiceTotals(project_id: string) {
  const body = { project_id, page: 1, page_size: 9999, invoice_unit: '' }
  return readApi<Record<string, Amount>>('/project/project/statis/invoice/list', body)
}

/** Some lists tell the number of their records as `count`. */
export const counted = <T>({ list, total, count = 0 }: Partial<ListPage<T>> & { count?: number }) => ({
  list: list ?? [],
  total: total ?? count,
})

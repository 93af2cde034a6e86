import { readApi } from '@/api'
import { recordApi, wholeList } from '@/api/records'
import type { Amount, AnyRecord, Id } from '@/records/record'

export const getProject = (id: Id) => recordApi<AnyRecord>('/project/project').look(id)

export function getInvoiceTotals(project_id: string) {
  const body = { ...wholeList, project_id, invoice_unit: '' }
  return readApi<Record<string, Amount>>('/project/project/statis/invoice/list', body)
}

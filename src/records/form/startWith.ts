import { recordApi } from '@/api/records'
import type { Start } from '../family'
import type { AnyRecord, Filed } from '../record'

/** Fetches the record whose id is in the query. `start` has the start values that a form takes from it. */
export async function startWith(
  { api, by = 'id', values = same => same }: Start<AnyRecord>,
  query: Readonly<Record<string, string>>,
) {
  const record = await recordApi<Filed>(api).look(query[by] ?? '')
  return { record, start: values(record) as AnyRecord }
}

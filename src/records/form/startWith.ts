import { recordApi } from '@/api/records'
import type { Start } from '../family'
import type { AnyRecord, Filed } from '../record'

/** The record that the query names, and what a form about it starts with. */
export async function startWith(
  { api, by = 'id', values = same => same }: Start<AnyRecord>,
  query: Readonly<Record<string, string>>,
) {
  const record = await recordApi<Filed>(api).look(query[by] ?? '')
  return { record, start: values(record) as AnyRecord }
}

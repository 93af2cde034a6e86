import { recordApi } from '@/api/records'
import type { AnyRecord, Start } from './family'

/** The record that the query names, and what a form about it starts with. */
export async function startWith(
  { api, by = 'id', values = same => same }: Start<AnyRecord>,
  query: Readonly<Record<string, string>>,
) {
  const { data: record } = await recordApi<AnyRecord>(api).look(query[by] ?? '')
  return { record, start: values(record) as AnyRecord }
}

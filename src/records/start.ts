import { recordApi } from '@/api/records'
import type { AnyRecord } from './family'
import type { Key } from './texts'

/** A new record starts with what another one holds. */
export interface Start<T> {
  /** The path of the other's calls. */
  api: string
  /**
   * The key of the page's query that names it; without it the record starts empty. Default: `id`, on a page that edits
   * nothing.
   */
  by?: string
  /** What the fields and lines start with, and the names shown for them. Default: what the other calls the same. */
  // biome-ignore lint/suspicious/noExplicitAny: a declaration says what the path gives
  values?: (other: any) => { readonly [F in Key<T>]?: unknown }
}

/** The record that the query names, and what a form about it starts with. */
export async function startWith(
  { api, by = 'id', values = same => same }: Start<AnyRecord>,
  query: Readonly<Record<string, string>>,
) {
  const { data: record } = await recordApi<AnyRecord>(api).look(query[by] ?? '')
  return { record, start: values(record) as AnyRecord }
}

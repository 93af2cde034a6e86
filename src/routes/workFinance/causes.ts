import { asRoute } from '@/platform/pages'
import type { Id, Link } from '@/records/record'
import { pageOfType } from '@/records/recordTypePages'

/** The fields of a transaction that name the record which caused it. */
export interface Caused {
  marking: string
  marking_name?: string
  marking_path?: { app_path?: string }
  bills_id: Id
}

/** Links to the record that caused a transaction. For unknown types, the server may send the path of their list. */
export function causeOf(
  { marking, marking_name, marking_path, bills_id: id }: Caused,
  title = pageOfType(marking)?.name ?? `${marking_name}详情`,
): Link | undefined {
  const path = pageOfType(marking)?.path || marking_path?.app_path?.replace(/index$/, 'look')
  return id && path ? [asRoute(path), { marking, id, title }] : undefined
}

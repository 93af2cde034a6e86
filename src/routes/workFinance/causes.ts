import { asRoute } from '@/platform/pages'
import type { Id, Link } from '@/records/record'
import { pageOfType } from '@/records/recordTypePages'

/** Money that has moved names the record that caused it. */
export interface Caused {
  marking: string
  marking_name?: string
  marking_path?: { app_path?: string }
  bills_id: Id
}

/** Servers may keep money records of types that are unknown here, and tell where their list is. */
export function causeOf(
  { marking, marking_name, marking_path, bills_id: id }: Caused,
  title = pageOfType(marking)?.name ?? `${marking_name}详情`,
): Link | undefined {
  const path = pageOfType(marking)?.path || marking_path?.app_path?.replace(/index$/, 'look')
  return id && path ? [asRoute(path), { marking, id, title }] : undefined
}

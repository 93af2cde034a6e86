import type { ApiResult } from '@/api'
import { attempt } from '@/forms/saving'
import { confirm, toast } from '@/platform/messages'
import { refreshPages } from '@/platform/pages'
import { hasPermission } from '@/store/rights'
import type { AnyFamily } from '../family'
import type { AnyRecord } from '../record'

/** Whether the user may delete a record. `offered` is the `deletes` option of its list. */
export function mayDelete(record: AnyRecord, offered?: NonNullable<AnyFamily['list']>['deletes']) {
  if (offered === 'none' || !hasPermission('allDel')) return false
  if (offered === 'any') return true
  return Boolean(record.btn?.is_del) && (offered === 'flagged' || record.approve_status !== 1)
}

/** Deletes a record if the user confirms it. Returns true when it has been deleted. */
export async function confirmDelete(remove: () => Promise<ApiResult>) {
  if (!(await confirm('确认删除吗？'))) return false
  const isGone = await attempt(async () => toast((await remove()).msg), '删除失败')
  // Somebody else may have deleted it already.
  if (isGone === false) refreshPages()
  return isGone
}

import type { ApiResult } from '@/api'
import { attempt } from '@/forms/saving'
import { confirm, toast } from '@/platform/messages'
import { useUserStore } from '@/store/user'
import type { AnyRecord } from './family'

/** Whoever has written a draft may delete it without any right. */
export const isOwnDraft = ({ creator, approve_status }: AnyRecord) =>
  [0, -1].includes(Number(approve_status)) && String(creator) === String(useUserStore().userInfo?.id)

/**
 * Deletes a record once the user has confirmed it. True when it is gone. `refresh` fetches what he sees, should the
 * record have changed since.
 */
export async function confirmDelete(remove: () => Promise<ApiResult>, refresh?: () => unknown) {
  if (!(await confirm('确认删除吗？'))) return false
  return attempt(async () => toast((await remove()).msg), '删除失败', refresh)
}

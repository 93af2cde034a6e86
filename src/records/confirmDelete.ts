import type { ApiResult } from '@/api'
import { confirm, toast } from '@/platform/messages'

/** Deletes a record once the user has confirmed it. True when it is gone. */
export async function confirmDelete(remove: () => Promise<ApiResult>) {
  if (!(await confirm('确认删除吗？'))) return false
  try {
    const { msg } = await remove()
    toast(msg)
    return true
  } catch (failure) {
    toast((failure as { msg?: string }).msg ?? '删除失败')
    return false
  }
}

import { attempt, useClosing } from '@/forms/saving'
import type { Id } from '@/forms/types'
import { confirm } from '@/platform/messages'
import { refreshPages } from '@/platform/pages'
import { recallApproval } from './calls'

/** Takes a record back from its approval, if the user confirms, and closes its page. */
export function useRecall() {
  const close = useClosing()
  return async (type: string, { id, firm_id }: { id: Id; firm_id: Id }) => {
    if (!(await confirm('是否撤回申请？', '撤回'))) return
    const isDone = await attempt(async () => {
      const { msg } = await recallApproval({ firm_id, type, process_id: id })
      await close(msg || '操作成功', 1, 1000)
    })
    // Somebody has decided since.
    if (isDone === false) refreshPages()
  }
}

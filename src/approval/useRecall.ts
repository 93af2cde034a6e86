import { attempt, useClosing } from '@/forms/saving'
import type { Id } from '@/forms/types'
import { confirm } from '@/platform/messages'
import { refreshPages } from '@/platform/pages'
import { recallApproval } from './calls'

/** Withdraws a record from approval after the user has confirmed it, then closes the page. */
export function useRecall() {
  const close = useClosing()
  return async (type: string, { id, firm_id }: { id: Id; firm_id: Id }) => {
    if (!(await confirm('是否撤回申请？', '撤回'))) return
    const isDone = await attempt(async () => {
      const { msg } = await recallApproval({ firm_id, type, process_id: id })
      await close(msg || '操作成功', 1, 1000)
    })
    // Refused: somebody may have approved or rejected the record meanwhile.
    if (isDone === false) refreshPages()
  }
}

import { useClosing, useSaving } from '@/forms/saving'
import type { Id } from '@/forms/types'
import { inTurn } from '@/platform/messages'
import { refreshPages } from '@/platform/pages'
import { recallApproval } from './calls'

/** Takes a record back from its approval, if the user confirms, and closes its page. */
export function useRecall() {
  const close = useClosing()
  async function recall(type: string, { id, firm_id }: { id: Id; firm_id: Id }) {
    const { msg } = await recallApproval({ firm_id, type, process_id: id }).catch(failure => {
      // Somebody has decided since.
      refreshPages()
      throw failure
    })
    await close(msg || '操作成功', 1, 1000)
  }
  const { busy, run } = useSaving(recall)

  return (...recalled: Parameters<typeof run>) => {
    if (busy.value) return
    inTurn(({ showConfirmDialog }) =>
      showConfirmDialog({
        title: '撤回',
        message: '是否撤回申请？',
        confirmButtonText: '确认',
        cancelButtonText: '取消',
        beforeClose(action) {
          if (action !== 'confirm') return true
          void run(...recalled)
          return new Promise(close => setTimeout(close, 500, true))
        },
      }),
    ).catch(() => {})
  }
}

import { toast } from '@/platform/messages'
import { goBack, usePage } from '@/platform/pages'

/**
 * For the action that is the last on a page: says how it went and closes the page a second later, unless the user
 * has left it by then. What waits for the end stays locked until the page has closed.
 */
export function useLeaving() {
  const { scroller } = usePage()
  return async (message: string) => {
    toast(message)
    await new Promise(done => setTimeout(done, 1000))
    // A page beneath another one is out of the document.
    if (!scroller.value?.isConnected) return
    goBack()
    await new Promise(() => {})
  }
}

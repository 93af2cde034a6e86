import { ref } from 'vue'
import { toast } from '@/platform/messages'
import { goBack, topPage, usePage } from '@/platform/pages'

const pause = (milliseconds: number) => new Promise(done => setTimeout(done, milliseconds))

/**
 * One save at a time: a tap does nothing while the one before it still saves. A failure is told to the user, by its
 * `msg` if it has one; an empty `msg` means that he knows already.
 */
export function useSaving<Input extends unknown[]>(save: (...input: Input) => unknown, failed = '操作失败') {
  const busy = ref(false)

  async function run(...input: Input) {
    if (busy.value) return
    busy.value = true
    try {
      await Promise.all([save(...input), pause(500)])
    } catch (failure) {
      if (failure instanceof Error) console.error(failure)
      toast((failure as { msg?: string } | undefined)?.msg ?? failed)
    } finally {
      busy.value = false
    }
  }

  return { busy, run }
}

/**
 * What a form does when its record is saved: says so, lets the page that opened it know, and goes back, unless the
 * user has left it meanwhile. It never returns, so that a save which ends with it keeps the buttons locked until the
 * page has closed.
 */
export function useClosing() {
  const page = usePage()
  const form = topPage.value
  return async (message = '操作成功！', pages = 1, after = 500): Promise<never> => {
    toast(message)
    await pause(after)
    page.answer('update-form')
    if (topPage.value === form) goBack(pages)
    return new Promise(() => {})
  }
}

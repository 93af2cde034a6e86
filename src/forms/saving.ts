import { ref } from 'vue'
import { NoAnswer, reasonOf } from '@/api/request'
import { notice, takeBack, toast } from '@/platform/messages'
import { livingPages, refreshPages, topPage, usePage } from '@/platform/pages'

const pause = (milliseconds: number) => new Promise(done => setTimeout(done, milliseconds))

/** Thrown to end a save that can't go on, when the user has read the reason already. */
export const userKnows = Symbol('userKnows')

const unknown =
  '没有收到服务器的答复，刚才的操作可能已经成功。请先查看相关记录，确认没有成功再重新提交，以免重复。'

/** What the user sees may no longer be so: the record has changed, or nobody knows whether he has just changed it. */
export const isOutdated = (failure: unknown) =>
  failure instanceof NoAnswer || (failure as { code?: number } | undefined)?.code === 409

/**
 * Carries out whatever changes something on the server: a save, a payment, a decision. True when it is done; else the
 * user knows why not. When no answer comes, the result is unknown, and he has to take note of that before he can send
 * anything again. What the pages show is fetched anew when it may be out of date by then, as it is when he has left the
 * page of the change before its end; `uncover` takes away what lies over it.
 */
export async function attempt(change: () => unknown, failed = '操作失败', uncover?: () => unknown) {
  const page = topPage.value
  const hasLeft = () => page && !livingPages.value.includes(page)
  try {
    await change()
    if (hasLeft()) refreshPages()
    return true
  } catch (failure) {
    if (failure === userKnows) return false
    if (failure instanceof Error) console.error(failure)
    const reason = reasonOf(failure, failed)
    if (failure instanceof NoAnswer) await notice(unknown)
    else if (hasLeft()) {
      // A short message on another page says nothing about what he takes for done.
      takeBack(reason)
      await notice(`刚才的操作没有成功：${reason}`)
    } else toast(reason)
    if (isOutdated(failure)) {
      uncover?.()
      refreshPages()
    }
    return false
  }
}

/** One change at a time: a tap does nothing while the one before it is still under way. */
export function useSaving<Input extends unknown[]>(
  save: (...input: Input) => unknown,
  failed?: string,
  uncover?: () => unknown,
) {
  const busy = ref(false)

  async function run(...input: Input) {
    if (busy.value) return
    busy.value = true
    await Promise.all([attempt(() => save(...input), failed, uncover), pause(500)])
    busy.value = false
  }

  return { busy, run }
}

/**
 * How a page ends with a change, such as a form whose record is saved: says so, lets the page that opened it know, and
 * closes, unless the user has gone elsewhere meanwhile. What ends with it stays locked until the page has closed.
 */
export function useClosing() {
  const page = usePage()
  return async (message = '操作成功！', pages = 1, after = 500) => {
    toast(message)
    await pause(after)
    page.answer('update-form')
    if (page.close(pages)) await new Promise(() => {})
  }
}

import { NoAnswer, reasonOf } from '@/api/request'
import { notice, showLoading, toast } from '@/platform/messages'
import { refreshPages, usePage } from '@/platform/pages'

const pause = (milliseconds: number) => new Promise(done => setTimeout(done, milliseconds))

/** Thrown to end a save when its user has read the reason already. */
export const userKnows = () => {}

export const unanswered =
  '没有收到服务器的答复，刚才的操作可能已经成功。请先查看相关记录，确认没有成功再重新提交，以免重复。'

let isSaving = false

/** Holds the page while something is saved: taps and "back" do nothing, and no other page opens. */
async function hold(save: () => unknown) {
  isSaving = document.body.inert = true
  const hide = showLoading('正在提交…', 300)
  try {
    await save()
  } finally {
    hide()
    isSaving = document.body.inert = false
  }
}

/** No answer has come, or the record has changed. */
const isOutdated = (failure: unknown) =>
  failure instanceof NoAnswer || (failure as { code?: number } | undefined)?.code === 409

/** Tells why something was not done. What can't go on may also throw a function that tells or asks by itself. */
export async function tell(failure: unknown, failed = '操作失败', close?: () => unknown) {
  if (typeof failure === 'function') return failure()
  if (failure instanceof Error) console.error(failure)
  const reason = failure instanceof NoAnswer ? unanswered : reasonOf(failure, failed)
  if (!isOutdated(failure)) return toast(reason)
  await notice(reason)
  close?.()
  refreshPages()
}

/**
 * Carries out whatever changes something on the server, one thing at a time. The page is held until that is done, which
 * may close it; else its user is told why not. True when it is done, false when it was refused.
 *
 * When no answer came, or the record has changed, the pages are fetched anew, and `close` takes away what must not be
 * sent again before its user has seen that. It ends with undefined then.
 */
export async function attempt(save: () => unknown, failed?: string, close?: () => unknown) {
  if (isSaving) return false
  try {
    await hold(save)
    return true
  } catch (failure) {
    await tell(failure, failed, close)
    return isOutdated(failure) ? undefined : false
  }
}

/** How a page ends with a save: it says so, lets the page that opened it know, and closes. */
export function useClosing() {
  const page = usePage()
  return async (message = '操作成功！', pages = 1, after = 500) => {
    toast(message)
    await pause(after)
    page.answer('update-form')
    await page.close(pages)
  }
}

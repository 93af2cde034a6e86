import { NoAnswer, reasonOf } from '@/api/request'
import { confirm, notice, showLoading, toast } from '@/platform/messages'
import { refreshPages, usePage } from '@/platform/pages'

const pause = (milliseconds: number) => new Promise(done => setTimeout(done, milliseconds))

/** Thrown to end a save when the user has already seen why. */
export const userKnows = () => {}

export const unanswered =
  '没有收到服务器的答复，刚才的操作可能已经成功。请先查看相关记录，确认没有成功再重新提交，以免重复。'

let isSaving = false

/** Locks the page during a save: taps and "back" do nothing, and no other page opens. */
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

/** Whether no answer came, or somebody else has changed the record. */
const isOutdated = (failure: unknown) =>
  failure instanceof NoAnswer || (failure as { code?: number } | undefined)?.code === 409

/** Tells the user why an action failed. A thrown function is called instead, for example to ask a question. */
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
 * Runs `save`, which changes something on the server. The page is locked until it has ended, and a second call
 * meanwhile does nothing. Gives true on success. After a failure it tells the user why, and gives false.
 *
 * If no answer came, or somebody else has changed the record, it gives undefined: the pages fetch their data again, and
 * `close` closes the form or sheet, so that the user sees the new data before sending anything again.
 */
export async function attempt(save: () => unknown, failed?: string, close?: () => unknown) {
  if (isSaving) return false
  const button = document.activeElement
  try {
    await hold(save)
    return true
  } catch (failure) {
    // A locked page loses the focus. Text fields don't get it back: phones would show their keyboard.
    if (button instanceof HTMLElement && !button.matches('input, textarea'))
      button.focus({ preventScroll: true })
    await tell(failure, failed, close)
    return isOutdated(failure) ? undefined : false
  }
}

/** Ends a page after a save: shows `message`, tells the page that opened it, and closes the top `pages` pages. */
export function useClosing() {
  const page = usePage()
  return async (message = '操作成功！', pages = 1, after = 500) => {
    toast(message)
    await pause(after)
    page.answer('update-form')
    await page.close(pages)
  }
}

/** Asks before the user goes back from a page whose input would be lost. */
export function askBeforeLeaving(isChanged: () => boolean) {
  const page = usePage()
  async function ask() {
    if (await confirm('未保存的内容会丢失，确定离开吗？', undefined, '离开')) void page.close()
  }
  page.onBack(() => {
    const stays = isChanged()
    if (stays) void ask()
    return stays
  })
}

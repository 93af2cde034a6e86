import { nextTick } from 'vue'
import { reasonOf } from '@/api'
import { showLoading, toast } from '@/platform/messages'
import type { Offered } from './types'

/**
 * Lets a tap on a field wait for what it offers, and ask for it again after a failure. Gives the call that fetches it.
 * What was asked for last counts.
 */
export function offerLater(field: Pick<Offered, 'retry'>, offer: () => Promise<unknown>) {
  let offering: Promise<unknown> | undefined
  const retry = () => {
    offering ??= offer()
      .then(() => {
        if (field.retry === retry) field.retry = undefined
      })
      .catch(failure => toast(reasonOf(failure)))
      .finally(() => {
        offering = undefined
      })
    return offering
  }
  field.retry = retry
  return retry
}

/** A choice opens with its options: a tap that comes before them is repeated when they are there. */
export async function waitForOptions(event: Event, missing: () => Offered['retry']) {
  const retry = missing()
  const control = event.currentTarget as HTMLElement
  if (!retry) return
  event.stopPropagation()
  const hide = showLoading()
  await retry()
  const isLeft = hide()
  await nextTick()
  // By then its page or sheet may be gone, or its user may have gone back.
  if (!isLeft && !missing() && control.getClientRects().length) control.click()
}

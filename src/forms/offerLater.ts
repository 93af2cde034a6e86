import { nextTick } from 'vue'
import { reasonOf } from '@/api'
import { showLoading, toast } from '@/platform/messages'
import type { Offered } from './types'

/**
 * Sets the `retry` of a field to a function that fetches its options with `offer`, and returns it. Until that succeeds,
 * taps on the field wait for the options, and fetch them again after a failure. A later call replaces an earlier one.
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

/** Holds back a tap on a field whose options are missing, fetches them, and repeats the tap. */
export async function waitForOptions(event: Event, missing: () => Offered['retry']) {
  const retry = missing()
  const control = event.currentTarget as HTMLElement
  if (!retry) return
  event.stopPropagation()
  const hide = showLoading()
  await retry()
  const isLeft = hide()
  await nextTick()
  // By then the page or sheet may have closed, or the user may have gone back.
  if (!isLeft && !missing() && control.getClientRects().length) control.click()
}

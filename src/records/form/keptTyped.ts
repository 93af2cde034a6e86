import { useUserStore } from '@/store/user'
import type { AnyRecord } from '../record'

/*
 * What was typed into pages that had to close, because only the page before shows what has changed. It is there when the
 * same user opens them again.
 */
const kept = new Map<string, AnyRecord>()
const keyOf = (subject: string) => `${useUserStore().userInfo?.id} ${subject}`

/** `subject` tells what the page is about. */
export const keepTyped = (subject: string, typed: AnyRecord) => void kept.set(keyOf(subject), typed)

export function takeTyped(subject: string) {
  const key = keyOf(subject)
  const typed = kept.get(key)
  kept.delete(key)
  return typed
}

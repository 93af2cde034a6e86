import { onScopeDispose, ref, shallowRef } from 'vue'
import { changeCount, mayRetry, reasonOf } from '@/api'
import { toast } from '@/platform/messages'
import { onRefresh, onReturn } from '@/platform/pages'

/**
 * Fetches what a page shows: when it opens and, unless `once` is set, whenever the user comes back to it. `load` is for
 * different or changed content: if it fails, the reason replaces the old content. `refresh` fetches the same content
 * again: if it fails, the old content stays and a toast tells the reason, unless the user has saved a change since, or
 * the content is deleted or forbidden.
 */
export function useFetched<T extends object | boolean>(
  fetch: () => Promise<T>,
  { failed = '加载失败', once = false } = {},
) {
  const data = shallowRef<T>()
  /** Like `data`, but never emptied: a page can hide it during a refresh, and so keep what the user has entered. */
  const kept = shallowRef<T>()
  const problem = ref<string>()
  /** While it is true, the content may be out of date. */
  const loading = ref(false)
  let latest = 0
  // Ignore answers and failures after the page has closed.
  onScopeDispose(() => latest++)
  /** The value of changeCount when the content was fetched; -1 while `load` fetches different content. */
  let known = 0

  async function refresh() {
    const mine = ++latest
    const before = changeCount
    problem.value = undefined
    loading.value = true
    try {
      const answer = await fetch()
      if (mine !== latest) return
      // `src/api/answers.ts` turns missing data into an empty text.
      if (answer === undefined || answer === null || typeof answer === 'string') throw {}
      data.value = kept.value = answer
      known = before
    } catch (failure) {
      if (failure instanceof Error) console.error(failure)
      if (mine !== latest) return
      const message = reasonOf(failure, failed)
      if (data.value && known === changeCount && mayRetry(message)) return toast(message)
      data.value = undefined
      problem.value = message
    } finally {
      if (mine === latest) loading.value = false
    }
  }
  function load() {
    known = -1
    return refresh()
  }
  void load()
  if (!once) {
    // Hide content that may be out of date, so that the user can't act on it.
    onRefresh(() => {
      data.value = undefined
    })
    onReturn(refresh)
  }

  return { data, kept, problem, loading, load, refresh }
}

import { onScopeDispose, ref, shallowRef } from 'vue'
import { changeCount, mayRetry, reasonOf } from '@/api'
import { toast } from '@/platform/messages'
import { onRefresh, onReturn } from '@/platform/pages'

/**
 * What a page shows, fetched when it opens and, unless `once` is set, whenever the user comes back to it. `load` may ask
 * for something else: the reason of a failure stands in place of the content. `refresh` asks for the same again: older
 * content stays, with a short message, if its user has changed nothing since.
 */
export function useFetched<T extends object | boolean>(
  fetch: () => Promise<T>,
  { failed = '加载失败', once = false } = {},
) {
  const data = shallowRef<T>()
  /** The same, but it stays: a page hides it until it has been fetched anew, and so keeps what was entered there. */
  const kept = shallowRef<T>()
  const problem = ref<string>()
  /** Content that shows meanwhile may be out of date. */
  const loading = ref(false)
  let latest = 0
  // What fails after the page has closed is nobody's concern.
  onScopeDispose(() => latest++)
  /** The changes that the content knows of; none once something else was asked. */
  let known = 0

  async function refresh() {
    const mine = ++latest
    const before = changeCount
    problem.value = undefined
    loading.value = true
    try {
      const answer = await fetch()
      if (mine !== latest) return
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
    // Nothing is to be done with content that may be out of date.
    onRefresh(() => {
      data.value = undefined
    })
    onReturn(refresh)
  }

  return { data, kept, problem, loading, load, refresh }
}

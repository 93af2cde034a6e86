import { ref, shallowRef } from 'vue'
import { toast } from '@/platform/messages'
import { onReturn } from '@/platform/pages'

/** What a view of the board shows. It is fetched when the view is built, and whenever the user comes back to it. */
export function useFetched<T>(fetch: () => Promise<T>) {
  const data = shallowRef<T>()
  const problem = ref<string>()
  let latest = 0

  async function load() {
    const mine = ++latest
    problem.value = undefined
    try {
      const answer = await fetch()
      if (mine === latest) data.value = answer
    } catch (failure) {
      if (mine !== latest) return
      const message = (failure as { msg?: string }).msg ?? '加载失败'
      if (data.value) toast(message)
      else problem.value = message
    }
  }
  void load()
  onReturn(load)

  return { data, problem, load }
}

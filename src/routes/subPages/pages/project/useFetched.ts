import { ref, shallowRef } from 'vue'
import { requestApi } from '@/api'
import type { ListPage } from '@/api/records'
import { toast } from '@/platform/messages'
import { onReturn } from '@/platform/pages'
import type { AnyRecord } from '@/records/family'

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

export async function getProject(id: string) {
  const url = `/project/project/look/${encodeURIComponent(id)}`
  return (await requestApi<AnyRecord>({ url, method: 'GET' })).data
}

/** Some lists tell the number of their records as `count`. */
export const counted = <T>({ list, total, count = 0 }: Partial<ListPage<T>> & { count?: number }) => ({
  list: list ?? [],
  total: total ?? count,
})

import { requestApi } from '@/api'
import type { ListPage } from '@/api/records'
import type { AnyRecord } from '@/records/family'

export async function getProject(id: string) {
  const url = `/project/project/look/${encodeURIComponent(id)}`
  return (await requestApi<AnyRecord>({ url, method: 'GET' })).data
}

/** Some lists tell the number of their records as `count`. */
export const counted = <T>({ list, total, count = 0 }: Partial<ListPage<T>> & { count?: number }) => ({
  list: list ?? [],
  total: total ?? count,
})

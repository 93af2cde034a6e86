import { requestApi } from './request'

type Id = number | string
export interface ListPage<T> {
  list: T[]
  total: number
}

/** The five calls that every record type has under its base path. */
export const recordApi = <T extends object>(base: string) => ({
  list: (body: object) => requestApi<ListPage<T>>({ url: `${base}/list`, method: 'POST', data: body }),
  look: (id: Id) => requestApi<T>({ url: `${base}/look/${encodeURIComponent(id)}`, method: 'GET' }),
  add: (record: object) => requestApi({ url: `${base}/add`, method: 'POST', data: record }),
  edit: (record: object) => requestApi({ url: `${base}/edit`, method: 'POST', data: record }),
  remove: (ids: Id) => requestApi({ url: `${base}/del`, method: 'POST', data: { ids } }),
})

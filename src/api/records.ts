import { readApi, requestApi } from './request'

type Id = number | string
export interface ListPage<T> {
  list: T[]
  total: number
}

/** The names of a record type's calls below its base path, where they differ from the defaults. */
export interface CallNames {
  list?: string
  look?: string
  add?: string
  edit?: string
  del?: string
  /** How a delete sends the id: as `{ ids: { ids: ID } }`, or at the end of a GET's path. Default: `{ ids: ID }`. */
  deletes?: 'nested' | 'path'
}

/**
 * Fetches a record, or the figures of a board. An empty answer is a failure: a form that opens empty would wipe the
 * record when it is saved.
 */
export async function readRecord<T>(url: string, body?: object) {
  const data = await readApi<T>(url, body)
  if (!data || typeof data !== 'object' || Array.isArray(data) || !Object.keys(data).length) throw {}
  return data
}

/** Some calls have no pages and answer with the list itself, and some have `count` instead of `total`. */
export function pageOf<T>(answer: (Partial<ListPage<T>> & { count?: number }) | T[]): ListPage<T> {
  const { list = [], count = list.length, total = count } = Array.isArray(answer) ? { list: answer } : answer
  return { list, total }
}
/** Sent to a list to get all its records at once. */
export const wholeList = { page: 1, page_size: 9999 }

/** Fetches a page of a list. */
export const readPage = async <T>(url: string, body: object) => pageOf(await readApi<ListPage<T>>(url, body))

/** The five calls of a record type. A delete by POST sends the version that the user saw, if the record has one. */
export function recordApi<T extends object>(
  base: string,
  { list = 'list', look = 'look', add = 'add', edit = 'edit', del = 'del', deletes }: CallNames = {},
) {
  const pathOf = (name: string, id: Id) => `${base}/${name}/${encodeURIComponent(id)}`
  const post = (name: string, data: object) => requestApi({ url: `${base}/${name}`, method: 'POST', data })
  return {
    list: (body: object) => readPage<T>(`${base}/${list}`, body),
    look: (id: Id) => readRecord<T>(pathOf(look, id)),
    add: (record: object) => post(add, record),
    edit: (record: object) => post(edit, record),
    remove: ({ id: ids, version }: { id: Id; version?: Id }) =>
      deletes === 'path'
        ? requestApi({ url: pathOf(del, ids), method: 'GET' })
        : post(del, { ids: deletes === 'nested' ? { ids } : ids, version }),
  }
}

import { type ApiResult, readApi, requestApi } from './request'

type Id = number | string
export interface ListPage<T> {
  list: T[]
  total: number
}

/** Where the calls of a record type differ from the usual: their names below the base path. */
export interface CallNames {
  list?: string
  look?: string
  add?: string
  edit?: string
  del?: string
  /** How a delete names the record: `{ ids: { ids: ID } }`, or a GET that ends with the id. Default: `{ ids: ID }`. */
  deletes?: 'nested' | 'path'
}

/** An answer without a record is a failure: a form that opened empty would wipe the record when it is saved. */
async function demandRecord<T>(answer: Promise<ApiResult<T>>) {
  const result = await answer
  const { data } = result
  if (!data || typeof data !== 'object' || Array.isArray(data) || !Object.keys(data).length) throw {}
  return result
}

/** Some calls have no pages and answer with the list itself, and some tell the number of its records as `count`. */
export function pageOf<T>(answer: (Partial<ListPage<T>> & { count?: number }) | T[]): ListPage<T> {
  const { list = [], count = list.length, total = count } = Array.isArray(answer) ? { list: answer } : answer
  return { list, total }
}
/** The records that a call lists. */
export const readPage = async <T>(url: string, body: object) => pageOf(await readApi<ListPage<T>>(url, body))

/**
 * The five calls that every record type has under its base path. Who deletes a record names the version that he has
 * seen, if the server counts them.
 */
export function recordApi<T extends object>(
  base: string,
  { list = 'list', look = 'look', add = 'add', edit = 'edit', del = 'del', deletes }: CallNames = {},
) {
  const get = <T>(name: string, id: Id, repeatable = false) =>
    requestApi<T>({ url: `${base}/${name}/${encodeURIComponent(id)}`, method: 'GET', repeatable })
  const post = (name: string, data: object) => requestApi({ url: `${base}/${name}`, method: 'POST', data })
  return {
    list: async (body: object) => ({ data: await readPage<T>(`${base}/${list}`, body) }),
    look: (id: Id) => demandRecord(get<T>(look, id, true)),
    add: (record: object) => post(add, record),
    edit: (record: object) => post(edit, record),
    remove: ({ id: ids, version }: { id: Id; version?: Id }) =>
      deletes === 'path' ? get(del, ids) : post(del, { ids: deletes === 'nested' ? { ids } : ids, version }),
  }
}

import type { Call, Row } from './call'
import type { Data } from './define'
import { fileList } from './files'
import { type Kind, kinds, type Reference } from './kinds'

/**
 * A record as everybody gets it: what is stored, the names behind its ids, and what its type derives. All of that
 * is worked out when somebody looks at it, so that a search through a thousand records stays cheap.
 */
export function view(call: Call, row: Row): Data {
  const { id, createtime, creator, approve_status } = row
  const kind = kinds.get(row.type)
  const record: Data = { ...kind?.blank, ...JSON.parse(row.data), id, createtime, creator, approve_status }
  if (!kind) return record

  name(call, kind.references, record)
  for (const [field, references] of Object.entries(kind.lines))
    later(record, field, () => lines(record[field]).map(line => name(call, references, { ...line })))
  later(record, 'btn', () => buttons(call, kind, record))
  for (const [field, derive] of Object.entries(kind.derived ?? {}))
    later(record, field, () => derive(record, call))
  return record
}

/** The value takes its place on the first look. While it is worked out, the field holds what it held before. */
function later(record: Data, field: string, compute: () => unknown) {
  const shown = { configurable: true, enumerable: true }
  const before = Object.getOwnPropertyDescriptor(record, field) ?? {
    ...shown,
    writable: true,
    value: undefined,
  }
  const keep = (value: unknown) => Object.defineProperty(record, field, { ...shown, writable: true, value })
  Object.defineProperty(record, field, {
    ...shown,
    get() {
      Object.defineProperty(record, field, before)
      const value = compute()
      keep(value)
      return value
    },
    set: keep,
  })
}

/** Where a field may refer to several types, the one that has the record gives its name. */
function name(call: Call, references: readonly Reference[], record: Data) {
  for (const { field, to, name } of references)
    later(record, name, () => nameOf(call, to, record[field]) || record[name] || '')
  return record
}
function nameOf(call: Call, to: string, value: unknown) {
  if (to === 'file') return fileList(call, value)
  if (to === 'image') return fileList(call, value)[0]?.url ?? ''
  return call.names(to, value)
}
const lines = (value: unknown): Data[] => (Array.isArray(value) ? value : [])

/** What the user can do with a record in its present state, rights aside. */
function buttons(call: Call, kind: Kind, record: Data) {
  const { approve_status: status } = record
  const own = record.creator === call.session.user
  const open = status === -99 || (own && (status === 0 || status === -1))
  const decides =
    status === 1 &&
    call.database.get(
      'SELECT 1 FROM shares WHERE record = ? AND user = ? AND kind = 0',
      record.id,
      call.session.user,
    ) !== undefined
  const further = Object.entries(kind.buttons ?? {}).map(([flag, of]) => [flag, Boolean(of(record, call))])
  return {
    is_edit: open,
    is_del: open,
    is_recall: own && status === 1,
    is_approve: decides,
    is_back: decides,
    is_pay: false,
    is_update: false,
    ...Object.fromEntries(further),
  }
}

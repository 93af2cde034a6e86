import { fileList } from './attachments'
import type { Stored } from './database'
import type { Call, Kind, Reference } from './declarations'
import { kinds } from './kinds'
import { movesMoney } from './ledger'
import { type Data, linesOf, only } from './values'

type Compute = (record: Data, call: Call) => unknown
type Steps = ReadonlyMap<string, readonly Compute[]>

/**
 * A record with its stored fields, the names of referenced records and the derived fields. Names and derived fields are
 * computed when they are read, so that searching ten thousand records stays fast.
 */
export function view(call: Call, marking: string, row: Stored): Data {
  const kind = kinds.get(marking)
  return kind ? new Proxy(whole(kind, row), new Reader(call, stepsOf(kind))) : { ...row.data, ...own(row) }
}
const own = (row: Stored) => only(row, ['id', 'createtime', 'creator', 'approve_status', 'version'])

/** The stored fields of a record, with defaults. Cached for all calls, like the rows themselves. */
const wholes = new WeakMap<Stored, Data>()
function whole(kind: Kind, row: Stored): Data {
  const found = wholes.get(row) ?? { ...kind.blank, ...row.data, ...own(row) }
  wholes.set(row, found)
  return found
}

/** Computes fields when they are read. Each step finds the previous result in the field, or else the stored value. */
class Reader implements ProxyHandler<Data> {
  /** The fields computed for this call. */
  readonly #found: Data = Object.create(null)
  constructor(
    private readonly call: Call,
    private readonly steps: Steps,
  ) {}

  get(data: Data, name: string, record: Data) {
    if (name in this.#found) return this.#found[name]
    const steps = this.steps.get(name)
    if (!steps) return data[name]
    this.#found[name] = data[name]
    for (const compute of steps) this.#found[name] = compute(record, this.call)
    return this.#found[name]
  }
  set(_: Data, name: string, value: unknown) {
    this.#found[name] = value
    return true
  }
  has(data: Data, name: string) {
    return name in data || this.steps.has(name) || name in this.#found
  }
  ownKeys(data: Data) {
    return [...new Set([...Reflect.ownKeys(data), ...this.steps.keys(), ...Reflect.ownKeys(this.#found)])]
  }
  getOwnPropertyDescriptor(data: Data, name: string) {
    const isOwn = this.steps.has(name) || name in this.#found || Object.hasOwn(data, name)
    return isOwn ? { configurable: true, enumerable: true, writable: true, value: data[name] } : undefined
  }
}

const known = new Map<Kind, Steps>()
function stepsOf(kind: Kind): Steps {
  const found = known.get(kind) ?? steps(kind)
  known.set(kind, found)
  return found
}

function steps(kind: Kind) {
  const fields = new Map<string, Compute[]>()
  const add = (name: string, compute: Compute) => fields.set(name, [...(fields.get(name) ?? []), compute])
  for (const reference of kind.references) if (reference.name) add(reference.name, nameOf(reference))
  for (const [name, references] of Object.entries(kind.lines)) add(name, lines(name, references))
  add('btn', (record, call) => buttons(call, kind, record))
  for (const [name, derive] of Object.entries(kind.derived ?? {})) add(name, derive)
  return fields
}

/** The name of a referenced record. If a field can refer to several types, the one that has the record provides it. */
const nameOf =
  ({ field, to, name }: Reference): Compute =>
  (record, call) => {
    if (to === 'file') return fileList(call, record[field])
    const found = to === 'image' ? fileList(call, record[field])[0]?.url : call.names(to, record[field])
    return found || record[name] || ''
  }

const lines =
  (name: string, references: readonly Reference[]): Compute =>
  (record, call) =>
    linesOf(record[name]).map(line => {
      const named = { ...line }
      for (const reference of references) named[reference.name] = nameOf(reference)(named, call)
      return named
    })

/** Whether a shared record comes from the first company and the user is in another, so that they can't change it. */
const isCommon = (call: Call, { shared }: Kind, { creator }: Data) =>
  shared && call.session.space !== 1 && !call.find('admin_user', creator)

/** Why a record can't be deleted, such as money that it has moved or references to it. Empty if it can. */
export function keptFor(call: Call, kind: Kind, record: Data) {
  const { id, approve_status: status } = record
  if (status === 1) return '审批中的记录不能删除，请先撤回'
  if (status === 99 && movesMoney(call, kind, record)) return '已有资金往来，不能删除'
  const user = call.usersOf(kind.marking).get(id)
  if (user) return `已被${user}使用，不能删除`
  return (Math.abs(status) === 99 && kind.kept?.(record, call)) || ''
}

/** What the user can do with a record in its current state. `is_edit` ignores the right to edit: pages check that. */
function buttons(call: Call, kind: Kind, record: Data) {
  const { approve_status: status } = record
  const own = record.creator === call.session.user
  const isOpen = status === -99 || (own && (status === 0 || status === -1))
  const isOurs = !isCommon(call, kind, record)
  const decides =
    status === 1 &&
    call.database.get(
      'SELECT 1 FROM shares WHERE record = ? AND user = ? AND kind = 0',
      record.id,
      call.session.user,
    ) !== undefined
  const further = Object.entries(kind.buttons ?? {}).map(([flag, of]) => [flag, Boolean(of(record, call))])
  return {
    is_edit: kind.calls?.edit !== false && isOurs && isOpen,
    is_del: kind.calls?.del !== false && isOurs && call.may(kind.rights.del) && !keptFor(call, kind, record),
    is_recall: own && status === 1,
    is_approve: decides,
    is_back: decides,
    is_pay: false,
    is_update: false,
    ...Object.fromEntries(further),
  }
}

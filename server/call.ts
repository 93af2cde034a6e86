import { shown } from './access'
import { answersOf } from './answers'
import type { Database, Stored } from './database'
import type { Call, Reference, Right, Row, Searched, Session } from './declarations'
import { kinds } from './kinds'
import { checkEntries } from './ledger'
import { codes, holds, list } from './search'
import { clock, type Data, ids, linesOf, Refusal, refuse } from './values'
import { view } from './view'

interface Request {
  body: Data
  id: string
  origin: string
}

export interface Push {
  device: string
  title: string
  type: string
  process_id: number
}

/** `declarations.ts` explains the methods. */
export class LiveCall implements Call {
  readonly kinds = kinds
  readonly body: Data
  readonly id: string
  readonly origin: string
  message = '操作成功'
  /** Notifications that are sent to phones once everything is saved. */
  readonly pushes: Push[] = []
  readonly #cached = new Map<string, unknown>()
  /** The id of the record that `without` leaves out. */
  #leftOut = 0

  constructor(
    readonly database: Database,
    readonly session: Session,
    request: Partial<Request> = {},
    readonly now = clock(),
  ) {
    this.body = request.body ?? {}
    this.id = request.id ?? ''
    this.origin = request.origin ?? ''
  }

  get user() {
    return this.record('admin_user', this.session.user)
  }
  may(right: Right | undefined) {
    const holds = (right: string) => (held: string) =>
      held === '*' ? right !== 'allDel' : `${right}/`.startsWith(`${held}/`)
    return [right ?? []].flat().some(right => right === '' || this.session.rights.some(holds(right)))
  }
  need(right: Right | undefined) {
    if (this.may(right)) return
    const rights = [right ?? []].flat()
    const reason = rights.length
      ? `Needs ${rights.join(' or ')}`
      : 'Nobody may: neither the type nor the menu names a right'
    throw new Refusal('没有操作权限', 0, 200, reason)
  }

  needSeen({ version }: Data) {
    if (this.body.version && String(this.body.version) !== String(version))
      throw new Refusal('该记录已被修改或重新提交，请查看最新内容后再操作', 409)
  }

  cachedForCall<Value>(key: string, compute: () => Value): Value {
    if (!this.#cached.has(key)) this.#cached.set(key, compute())
    return this.#cached.get(key) as Value
  }
  cachedForAll<Value>(key: string, compute: (call: Call) => Value): Value {
    // Use a new call: this one has cached records, and the database has to notice all that the value depends on.
    const { value, sources } = this.database.cached(`${this.session.space} ${key}`, () =>
      compute(new LiveCall(this.database, this.session, {}, this.now)),
    )
    const isPart = this.#leftOut && sources.has(this.database.typeOf(this.#leftOut))
    return isPart ? this.cachedForCall(key, () => compute(this)) : value
  }
  find(marking: string, id: unknown): Data | undefined {
    const [number = 0] = ids(id)
    return this.cachedForCall(`${marking} ${number}`, () => {
      const row = this.database.record(marking, this.session.space, number)
      return row && view(this, marking, row)
    })
  }
  record(marking: string, id: unknown): Data {
    return this.find(marking, id) ?? refuse('记录不存在或已删除')
  }
  stored(marking: string): readonly Stored[] {
    const records = [...this.database.records(marking, this.session.space).values()]
    return this.#leftOut ? records.filter(({ id }) => id !== this.#leftOut) : records
  }
  all(marking: string, where: Data = {}): readonly Data[] {
    const records = this.cachedForCall(marking, () =>
      this.stored(marking).map(row => view(this, marking, row)),
    )
    // Sums often ask for one id after the other, so ids have an index. For `approve_status` it would hardly help.
    const fields = Object.keys(where)
    const indexed = fields.find(field => field !== 'approve_status')
    const tests = fields.filter(field => field !== indexed).map(field => holds(field, where[field]))
    const found = indexed ? this.#holding(marking, records, indexed, where[indexed]) : records
    return tests.length ? found.filter(record => tests.every(passes => passes(record))) : found
  }
  /** The records with one of the `wanted` codes in the field, found through an index. */
  #holding(marking: string, records: readonly Data[], field: string, wanted: unknown): readonly Data[] {
    const index = this.cachedForCall(`${marking} by ${field}`, () => {
      const places = new Map<string, number[]>()
      for (const [place, record] of records.entries())
        for (const code of codes(record[field])) {
          const found = places.get(code)
          if (found) found.push(place)
          else places.set(code, [place])
        }
      return places
    })
    const places = [...codes(wanted)].flatMap(code => index.get(code) ?? [])
    return [...new Set(places)].sort((a, b) => a - b).map(place => records[place] as Data)
  }
  shown(marking: string): readonly Data[] {
    const kind = kinds.get(marking)
    return kind ? shown(this, kind) : []
  }
  without(record: Data, work: () => void) {
    this.#leftOut = record.id
    this.#cached.clear()
    work()
    this.#leftOut = 0
    this.#cached.clear()
  }
  page(rows: readonly Data[], request = this.body, searched: Partial<Searched> = {}) {
    return list(this, { fields: new Map(), references: [], ...searched }, rows, request)
  }
  names(marking: string, value: unknown) {
    const known = this.cachedForCall(`names of ${marking}`, () => new Map<unknown, string>())
    const found = known.get(value)
    if (found !== undefined) return found
    const title = kinds.get(marking)?.title ?? ''
    const names = ids(value).flatMap(id => this.find(marking, id)?.[title] ?? [])
    known.set(value, names.join(','))
    return names.join(',')
  }

  usersOf(marking: string): ReadonlyMap<number, string> {
    return this.cachedForCall(`users of ${marking}`, () => {
      const others = kinds.get(marking)?.shared
        ? this.database.all<{ space: number }>(
            'SELECT DISTINCT space FROM accounts WHERE space <> ?',
            this.session.space,
          )
        : []
      const companies = [
        this,
        ...others.map(({ space }) => new LiveCall(this.database, { ...this.session, space })),
      ]
      return new Map(companies.flatMap(call => [...call.#usersOf(marking)]))
    })
  }
  #usersOf(marking: string) {
    return this.cachedForAll(`users of ${marking}`, call => {
      const users = new Map<number, string>()
      const look = (records: () => readonly Data[], references: readonly Reference[], name: string) => {
        for (const { field, to } of references)
          if (to === marking)
            for (const record of records()) for (const id of ids(record[field])) users.set(id, name)
      }
      for (const { marking, name, references, lines } of kinds.values()) {
        look(() => call.stored(marking).map(({ data, creator }) => ({ ...data, creator })), references, name)
        for (const [field, parts] of Object.entries(lines))
          look(() => call.stored(marking).flatMap(({ data }) => linesOf(data[field])), parts, name)
      }
      return users
    })
  }
  inform(users: readonly number[], record: Data, name: string, kind: 1 | 2 = 2) {
    const { type } = this.row(record)
    for (const user of new Set(users)) {
      this.database.run(
        'INSERT INTO messages (user, kind, name, type, record, createtime) VALUES (?, ?, ?, ?, ?, ?)',
        user,
        kind,
        name,
        type,
        record.id,
        this.now,
      )
      const devices = this.database.all<{ device: string }>(
        'SELECT DISTINCT device FROM sessions WHERE user = ? AND device IS NOT NULL AND expires > ?',
        user,
        Date.now(),
      )
      for (const { device } of devices) this.pushes.push({ device, title: name, type, process_id: record.id })
    }
  }
  ask(marking: string, path: string, body: Data = {}, id = ''): unknown {
    const kind = kinds.get(marking) ?? refuse('没有这种记录')
    const asked = new LiveCall(this.database, this.session, { body, id, origin: this.origin }, this.now)
    const answer = answersOf(kind)[path]?.(asked)
    this.pushes.push(...asked.pushes)
    this.#cached.clear()
    return answer
  }

  add(marking: string, { id, createtime, creator, approve_status, ...data }: Data): Data {
    const shared = kinds.get(marking)?.shared && this.session.space === 1
    const key = this.database.run(
      'INSERT INTO records (id, type, space, creator, createtime, approve_status, data) VALUES (?, ?, ?, ?, ?, ?, ?)',
      id ?? null,
      marking,
      shared ? 0 : this.session.space,
      creator ?? this.session.user,
      createtime ?? this.now,
      approve_status ?? -99,
      JSON.stringify(data),
    )
    this.#forget(marking)
    const record = this.record(marking, key)
    checkEntries(this, marking, record)
    return record
  }
  change(record: Data, { id, createtime, creator, approve_status, ...data }: Data): Data {
    const row = this.row(record)
    this.database.run(
      'UPDATE records SET data = ?, createtime = ?, creator = ?, approve_status = ?, version = version + 1 WHERE id = ?',
      JSON.stringify({ ...JSON.parse(row.data), ...data }),
      createtime ?? row.createtime,
      creator ?? row.creator,
      approve_status ?? row.approve_status,
      row.id,
    )
    this.#forget(row.type)
    const changed = this.record(row.type, row.id)
    checkEntries(this, row.type, changed, view(this, row.type, { ...row, data: JSON.parse(row.data) }))
    return changed
  }
  remove(record: Data) {
    const { id, type } = this.row(record)
    for (const table of ['messages', 'shares']) this.database.run(`DELETE FROM ${table} WHERE record = ?`, id)
    this.database.run('DELETE FROM records WHERE id = ?', id)
    this.#forget(type)
  }
  #forget(type: string) {
    this.database.changed(type)
    this.#cached.clear()
  }
  typeOf({ id }: Data) {
    return this.database.typeOf(id)
  }
  row(record: Data): Row {
    const row = this.database.get<Row>('SELECT * FROM records WHERE id = ?', record.id)
    if (!row) refuse('记录不存在或已删除')
    if ((row.space || 1) !== this.session.space) refuse('系统公共数据不能修改')
    return row
  }
}

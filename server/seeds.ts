import dayjs from 'dayjs'
import { addAccount, firstSecret } from './accounts'
import { processActions, setUp, submit, takeEffect } from './approval'
import { LiveCall } from './call'
import type { Database } from './database'
import type { Call, Kind, Reference, Session } from './declarations'
import { kinds } from './kinds'
import { type Data, day, ids } from './values'

/** A seed and the record made from it. */
interface Seeded {
  kind: Kind
  seed: Data
  record: Data
}

/** The keys of a seed that aren't fields, such as who created it and how far its approval came. */
const story = [
  'creator',
  'createtime',
  'approve_status',
  'approvals',
  'warning',
  'login',
  'rights',
  'children',
]

/** Seeds are saved in the name of their creators, whatever rights these have. */
const as = (user: number): Session => ({ user, space: 1, rights: ['*', 'allDel'] })

/** Adds the seeds of all record types that are new to this database. */
export function addSeeds(
  database: Database,
  password: string,
  wanted: readonly string[] = [...kinds.keys()],
) {
  const known = new Set(database.all<{ type: string }>('SELECT type FROM seeded').map(({ type }) => type))
  const chosen = withReferences(wanted)
  const fresh = [...kinds.values()].filter(({ marking }) => chosen.has(marking) && !known.has(marking))
  if (!fresh.length) return
  const note = () => {
    for (const { marking } of fresh) database.run('INSERT INTO seeded VALUES (?)', marking)
  }
  try {
    database.transaction(() => {
      addRecords(database, fresh, password)
      note()
    })
  } catch (failure) {
    if (!known.size) throw failure
    // New seeds can conflict with what the company has entered since.
    console.warn('The first records of new types do not fit the data that is there. These types start empty:')
    console.warn(fresh.map(({ marking }) => marking).join(', '), failure)
    note()
  }
}

/** The types, and all that their records can refer to. The loop also visits types added on the way. */
function withReferences(wanted: readonly string[]) {
  const found = new Set(wanted)
  for (const marking of found) {
    const { references = [], lines = {} } = kinds.get(marking) ?? {}
    for (const { to } of [references, ...Object.values(lines)].flat()) found.add(to)
  }
  return found
}

function addRecords(database: Database, fresh: readonly Kind[], password: string) {
  const call = new LiveCall(database, as(0))
  const seeded = fresh.flatMap(kind => withIds(call, kind, kind.seeds ?? []))
  for (const { seed, record } of seeded)
    if (seed.login)
      addAccount(
        database,
        { ...as(record.id), rights: seed.rights ?? ['*'] },
        seed.login,
        firstSecret(password),
      )

  const toIds = namesToIds(call)
  const complete = seeded.map(entry => ({ ...entry, record: withReferred(call, entry, toIds) }))
  const registered = calendar(complete)
  const dated = complete.map(entry => {
    const createtime = registered(entry)
    return { ...entry, record: call.change(entry.record, { createtime }) }
  })
  for (const entry of dated.toSorted((a, b) => (a.record.createtime < b.record.createtime ? -1 : 1))) {
    const { kind, record } = entry
    try {
      saveAndApprove(database, entry)
    } catch (cause) {
      throw new Error(`The seed "${record[kind.title]}" of ${kind.marking} is refused: ${cause}`, { cause })
    }
  }
  database.run(
    'UPDATE messages SET unread = 0 WHERE kind = 2 AND record IN (SELECT id FROM records WHERE approve_status IN (0, -1, 99))',
  )
}

/** First step: adds all records, not approved yet, so that they have ids and can refer to each other. */
const withIds = (call: Call, kind: Kind, seeds: readonly Data[], pid?: number): Seeded[] =>
  seeds.flatMap((seed, index) => {
    const values = Object.fromEntries(Object.entries(seed).filter(([key]) => !story.includes(key)))
    const createtime = seed.createtime ?? `${day(index - seeds.length)} 09:30:00`
    const approve_status = kind.approvers.length ? 0 : -99
    const given = { ...kind.state, ...(pid && { pid }), ...values, createtime, approve_status }
    const record = call.add(kind.marking, given)
    return [{ kind, seed, record }, ...withIds(call, kind, seed.children ?? [], record.id)]
  })

/** Replaces names by ids. */
type ToIds = (references: readonly Reference[], record: Data) => Data

/** Looks up names such as "张伟,李娜" in all types that a field can refer to. Numbers stay. */
function namesToIds(call: Call): ToIds {
  const found = new Map<string, ReadonlyMap<string, number>>()
  for (const { marking, title } of kinds.values())
    found.set(marking, new Map(call.all(marking).map(record => [String(record[title]), record.id])))
  const accounts = call.database.all<{ account: string; user: number }>('SELECT account, user FROM accounts')
  const users = accounts.map(({ account, user }) => [account, user] as const)
  found.set('admin_user', new Map([...(found.get('admin_user') ?? []), ...users]))

  return (references, record) => {
    const named = { ...record }
    for (const field of new Set(references.map(reference => reference.field))) {
      const value = record[field]
      if (typeof value !== 'string' || !value || ids(value).length) continue
      const types = references.filter(reference => reference.field === field)
      const known = value
        .split(',')
        .flatMap(name => types.flatMap(({ to }) => found.get(to)?.get(name) ?? []))
      if (!known.length) console.warn(`A seed names "${value}" as its ${field}, which nothing is called`)
      named[field] = known.length > 1 ? known.join(',') : (known[0] ?? '')
    }
    return named
  }
}

/** Second step: replaces the names in a record by ids, and sets its creator. */
function withReferred(call: Call, { kind, seed, record }: Seeded, toIds: ToIds) {
  const row = JSON.parse(call.row(record).data)
  const { creator } = toIds(kind.references, { creator: seed.creator ?? 'staff' })
  const { firm_id, department_id } = call.find('admin_user', creator) ?? {}
  const values = toIds(kind.references, kind.shared ? row : { firm_id, department_id, ...row })
  for (const [field, references] of Object.entries(kind.lines))
    values[field] = (values[field] ?? []).map((line: Data) => ({
      id: call.database.nextId(),
      ...toIds(references, line),
    }))
  return call.change(record, { ...values, creator })
}

const start = day(-420)

/**
 * Returns a function that gives the `createtime` of a record: that of its seed, or else the first of the record's own
 * dates, but after all records that it refers to. People, materials and other things that documents refer to exist from
 * the start.
 */
function calendar(seeded: readonly Seeded[]) {
  const entries = new Map(seeded.map(entry => [entry.record.id as number, entry]))
  const known = new Map<number, string>()
  return function registered({ kind, seed, record }: Seeded): string {
    const found = known.get(record.id)
    if (found) return found
    const dates = kind.checks.record
      .filter(field => field.kind.startsWith('date'))
      .map(({ name }) => String(record[name] ?? '').slice(0, 10))
    const [first] = dates.filter(date => date >= start && date < day()).sort()
    const isChosen = !kind.approvers.length && kind.choosers.length > 0
    const own = first || isChosen ? `${first ?? start} 09:30:00` : record.createtime
    const said: string = seed.createtime ?? own
    // Set this before the loop, because two records can refer to each other.
    known.set(record.id, said)
    for (const { field } of kind.references)
      for (const id of ids(record[field])) {
        const referred = entries.get(id)
        if (!referred || referred.record === record) continue
        const before = registered(referred)
        const time = known.get(record.id) ?? said
        if (time >= before) continue
        if (seed.createtime)
          console.warn(`${kind.marking} ${record[kind.title]} is older than its ${field}, of ${before}`)
        else known.set(record.id, dayjs(before).add(5, 'hour').format('YYYY-MM-DD HH:mm:ss'))
      }
    return known.get(record.id) ?? said
  }
}

/** Last step: saves each record as its creator would, and approves it as far as its seed says. */
function saveAndApprove(database: Database, { kind, seed, record }: Seeded) {
  const at = (hours: number) => dayjs(record.createtime).add(hours, 'hour').format('YYYY-MM-DD HH:mm:ss')
  const call = new LiveCall(database, as(record.creator), {}, record.createtime)
  const values = JSON.parse(call.row(record).data)
  kind.beforeSave?.(values, call, undefined)
  const approval = kind.approvers.length > 0
  const status = approval ? (seed.approve_status ?? 99) : -99
  const kept = call.change(record, { ...values, approve_status: approval ? 0 : -99 })
  kind.afterSave?.(kept, call, undefined)
  if (seed.warning) call.inform([record.creator], kept, seed.warning, 1)
  if (!approval) return takeEffect(call, kind, kept)
  if (status === 0) return

  submit(call, kind, kept)
  const steps = setUp(call, kind)
  const decisions = status === -1 ? 1 : status === 1 ? (seed.approvals ?? 0) : steps.length
  for (const [index, { users }] of steps.slice(0, decisions).entries()) {
    const body = {
      type: kind.marking,
      process_id: record.id,
      approve_status: status === -1 ? -1 : 99,
      remark: status === -1 ? '资料不全，请补充后重新提交' : '同意',
    }
    const approve = processActions['/system/process/approve'] as (call: Call) => void
    approve(new LiveCall(database, as(users[0] as number), { body }, at(2 * index + 2)))
  }
}

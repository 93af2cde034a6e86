import dayjs from 'dayjs'
import { Decimal } from 'decimal.js'

// biome-ignore lint/suspicious/noExplicitAny: the fields depend on the record type
export type Data = Record<string, any>

/** Ends a call without saving anything. The user sees the message. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 0,
    readonly status = 200,
    /** Details for developers, written to the log. */
    readonly reason = '',
  ) {
    super(message)
  }
}
export function refuse(message: string, code?: number): never {
  throw new Refusal(message, code)
}

/** A value as a decimal, for exact sums. Empty, invalid and overlong ones count as 0. */
export function amount(value: unknown) {
  const text = String(value ?? '').trim()
  return text && text.length < 100 && Number.isFinite(Number(text)) ? new Decimal(text) : zero
}
const zero = new Decimal(0)
export const sum = (rows: readonly Data[] | undefined, field: string) =>
  (rows ?? []).reduce((total, row) => total.plus(amount(row[field])), new Decimal(0)).toFixed(2)

export const clock = () => dayjs().format('YYYY-MM-DD HH:mm:ss')
/** Today's date, or that of another day: `day(-1)` is yesterday. */
export const day = (from = 0) => dayjs().add(from, 'day').format('YYYY-MM-DD')

/** "3,8" and [3, 8] are the ids 3 and 8. */
export const ids = (value: unknown) =>
  (typeof value === 'number'
    ? [value]
    : String(value ?? '')
        .split(',')
        .map(Number)
  ).filter(id => Number.isSafeInteger(id) && id > 0)

/** The lines in a field. Entries that aren't objects are left out. */
export const linesOf = (value: unknown): Data[] =>
  Array.isArray(value) ? value.filter(line => Object(line) === line) : []

/** Groups rows by a key, as text. */
export function groupBy<Row>(rows: readonly Row[], key: (row: Row) => unknown): ReadonlyMap<string, Row[]> {
  const groups = new Map<string, Row[]>()
  for (const row of rows) {
    const group = groups.get(String(key(row)))
    if (group) group.push(row)
    else groups.set(String(key(row)), [row])
  }
  return groups
}

/** Only these fields of a record. */
export const only = (record: Data, fields: readonly string[]): Data =>
  Object.fromEntries(fields.map(field => [field, record[field]]))

/** Entries as a tree by `pid`. Leaves have no `children`. */
export function nest(entries: readonly Data[]): Data[] {
  const known = new Set(entries.map(entry => String(entry.id)))
  const below = groupBy(entries, ({ pid }) => (known.has(String(pid)) ? pid : ''))
  const branch = (id: string): Data[] =>
    (below.get(id) ?? []).map(entry => {
      const children = branch(String(entry.id))
      return children.length ? { ...entry, children } : { ...entry }
    })
  return branch('')
}

export function needApproved({ approve_status }: Data, action: string) {
  if (approve_status !== 99) refuse(`审批通过后才能${action}`)
}
/** Refuses a chosen record that belongs to another project. */
export function needSameProject(name: string, chosen: Data | undefined, { project_id }: Data) {
  if (chosen && String(chosen.project_id) !== String(project_id)) refuse(`${name}不属于所选项目`)
}

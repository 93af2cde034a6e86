import type { Call, Searched } from './declarations'
import { kinds } from './kinds'
import { amount, type Data, nest, Refusal } from './values'

type Test = (record: Data) => unknown

/** Keys of a request that aren't filters. */
const paging = ['page', 'page_size', 'sort', 'sort_field', 'search_field', 'structure']

/** Answers a list request: filters, sorts and pages the records. */
export function list(call: Call, kind: Searched, records: readonly Data[], body: Data) {
  const { search_field, structure } = body
  const beside = Object.entries(body).filter(([key]) => !paging.includes(key))
  // Keys next to `search_field` filter, too: a page can send a value there for a key that is empty in its search.
  const found = inOrder(
    narrow(call, kind, records, [...beside, ...Object.entries(search_field ?? {})]),
    kind,
    body,
  )
  const rows = kind.tree && String(structure) === '0' ? nest(found) : found
  return { list: portion(rows, body), total: rows.length, count: rows.length }
}

function inOrder(records: readonly Data[], kind: Searched, { sort, sort_field }: Data) {
  const field = typeof sort_field === 'string' && sort_field ? sort_field : 'id'
  if (kind.tree && !sort) return records.toSorted((a, b) => compare(a.wight, b.wight) || a.id - b.id)
  const way = sort === 'asc' ? 1 : -1
  return records.toSorted((a, b) => way * (compare(a[field], b[field]) || a.id - b.id))
}
const isTime = /^\d{4}-\d\d-\d\d/
const chinese = new Intl.Collator('zh')
function compare(a: unknown, b: unknown) {
  if (typeof a === 'number' && typeof b === 'number') return a - b
  const [first, second] = [String(a ?? ''), String(b ?? '')]
  // Dates and times sort correctly as plain texts, many times faster than with a collator.
  if (isTime.test(first) && isTime.test(second)) return first < second ? -1 : Number(first > second)
  const difference = Number(first) - Number(second)
  return Number.isNaN(difference) ? chinese.compare(first, second) : difference
}

/** The requested page. Without `page` and `page_size`, all rows. */
function portion(rows: readonly Data[], { page, page_size }: Data) {
  if (page_size === undefined && page === undefined) return rows
  const size = whole(page_size, 10)
  const start = (whole(page, 1) - 1) * size
  return rows.slice(start, start + size)
}
/** A page number or size from a request, or else the usual one. */
export const whole = (value: unknown, usual: number) => {
  const number = Math.trunc(Number(value))
  return number > 0 ? Math.min(number, 100_000) : usual
}

/** The records that pass all filters. Filters with an empty value are ignored. */
function narrow(
  call: Call,
  kind: Searched,
  records: readonly Data[],
  filters: readonly (readonly [key: string, value: unknown])[],
) {
  const tests = filters.flatMap(([key, value]) => {
    const wanted = Array.isArray(value) ? value.join(',') : String(value ?? '').trim()
    return wanted ? (filter(call, kind, records, key, wanted) ?? []) : []
  })
  return tests.length ? records.filter(record => tests.every(passes => passes(record))) : records
}

const period = /^\d{4}-\d\d-\d\d,\d{4}-\d\d-\d\d$/
/** Keys such as `start_time`. With a date they limit a period, even if the records have a field of that name. */
const bound = /^(.*?)_?(start|end)(_time)?$/
/** Names by which pages search for the `range` field of a type. */
const usual = ['', 'time', 'use_time', 'reach_time', 'enroll']

function filter(
  call: Call,
  kind: Searched,
  records: readonly Data[],
  key: string,
  wanted: string,
): Test | undefined {
  const own = Object.hasOwn(kind.filters ?? {}, key) ? kind.filters?.[key] : undefined
  if (own) return record => own(record, wanted, call)

  const isField = (name: string) =>
    kind.fields.has(name) ||
    kind.references.some(({ field }) => field === name) ||
    records.some(record => Object.hasOwn(record, name))
  const dateOf = (name: string) =>
    (usual.includes(name) && kind.range) ||
    [name, `${name}_time`, `${name}time`].find(isField) ||
    (usual.includes(name) && 'createtime')
  /** Without records it is unknown which fields exist, so the key is ignored. */
  const missing = () => (records.length ? unknown(key) : undefined)
  if (period.test(wanted)) {
    const field = dateOf(key)
    if (!field) return missing()
    const [first, last] = wanted.split(',')
    return record => within(record[field], first, last)
  }
  const [, name = '', side] = bound.exec(key) ?? []
  if (side && isTime.test(wanted)) {
    const field = dateOf(name)
    if (!field) return missing()
    return record => within(record[field], side === 'start' ? wanted : '', side === 'end' ? wanted : '')
  }
  if (!isField(key)) return missing()

  const to = kind.references.find(reference => reference.field === key)?.to
  if (to) return refersTo(call, to, key, wanted)
  const control = kind.fields.get(key)?.kind
  if (control === 'inputNumber')
    return record => amount(record[key]).equals(amount(wanted)) && record[key] !== ''
  const typed = ['input', 'textarea', 'disabledInput', 'fcEditor'].includes(control ?? '')
  if (typed) return contains(key, wanted)
  const [code, part] = [holds(key, wanted), contains(key, wanted)]
  return record => code(record) || (!(isCode(wanted) && isCode(String(record[key]))) && part(record))
}

/** Refuses an unknown field. If it were ignored, the search would find everything, and nobody would notice. */
function unknown(key: string): never {
  const reason = 'Nothing that is listed has such a field: the type has to say in its filters what it means'
  throw new Refusal(`查询条件无效：${key}`, 0, 200, reason)
}

/** Compares dates only as far as both are written out, so that a day includes all its hours. */
function within(value: unknown, first = '', last = '') {
  const held = String(value ?? '')
  const cut = (text: string) => [held.slice(0, text.length), text.slice(0, held.length)] as const
  const [afterFirst, from] = cut(first)
  const [beforeLast, to] = cut(last)
  return held !== '' && afterFirst >= from && beforeLast <= to
}

const contains =
  (key: string, wanted: string): Test =>
  record =>
    String(record[key] ?? '')
      .toLowerCase()
      .includes(wanted.toLowerCase())

const overlap = (value: unknown, wanted: ReadonlySet<string>) =>
  String(value ?? '')
    .split(',')
    .some(code => wanted.has(code))

/** Codes and ids have to match completely. For longer numbers (phones, ID cards, accounts) a part is enough. */
const isCode = (text: string) => /^-?\d{1,7}(,-?\d{1,7})*$/.test(text)

/**
 * Tests for one of the codes in "3,8"; without codes nothing passes. Records that need no approval count as approved.
 */
export function holds(field: string, wanted: unknown): Test {
  const found = codes(wanted)
  if (field === 'approve_status' && found.has('99')) found.add('-99')
  return record => overlap(record[field], found)
}
export function codes(value: unknown) {
  const found = new Set(String(value ?? '').split(','))
  found.delete('')
  return found
}

/** Tests for a reference to one of the ids or, in a tree, to an entry below it. 0 is no id, and filters nothing. */
function refersTo(call: Call, to: string, key: string, wanted: string): Test | undefined {
  if (wanted === '0') return
  const codes = new Set(wanted.split(','))
  const entries = kinds.get(to)?.tree ? call.all(to) : []
  for (let known = 0; known < codes.size; ) {
    known = codes.size
    for (const entry of entries) if (overlap(entry.pid, codes)) codes.add(String(entry.id))
  }
  return record => overlap(record[key], codes)
}

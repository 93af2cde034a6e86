import { toRaw } from 'vue'
import { type Meaning, meaningOf } from '@/utils/meanings'

/*
 * The business server belongs to others, and the same fact can come in several forms: 99 or "99", true or "1", null or
 * an empty text. Everything behind this file knows one: codes and flags are numbers, so that a flag that is off counts
 * as no; yuan are texts with two decimals; names are texts; lists are lists; what there is none of is an empty text.
 * All else stays as it came. What a field is follows from its name and from what stands in it, so that the "1" of a
 * house stays a text.
 */

type Read = (value: unknown) => unknown

const code: Read = value => {
  if (typeof value === 'boolean') return Number(value)
  return typeof value === 'string' && /^(0|-?[1-9]\d{0,8})$/.test(value) ? Number(value) : value
}

/** 12.5 and "12.5" are "12.50". Parts of a cent stay. */
const money: Read = value => {
  const text = typeof value === 'number' ? String(value) : value
  if (typeof text !== 'string' || !/^-?\d+(\.\d?)?$/.test(text)) return text
  const [whole, cents = ''] = text.split('.')
  return `${whole}.${cents.padEnd(2, '0')}`
}

/** The name of a user can be a phone number, and that of a tax rate its percent. */
const text: Read = value => (typeof value === 'number' ? String(value) : value)

/** No record has the id 0: there is none. */
const reference: Read = value => (value === 0 || value === '0' ? '' : value)

/** Some servers send the progress of a task as a record that holds it. */
const progress: Read = value =>
  Object(value) === value ? ((value as { progress?: unknown }).progress ?? '') : value

/** Some servers write lists as {"1": …, "2": …}. */
const list: Read = value => {
  if (value === '') return []
  const isNumbered = Object(value) === value && Object.keys(value as object).every(key => /^\d+$/.test(key))
  return isNumbered && !Array.isArray(value) ? Object.values(value as object) : value
}

const reads: { readonly [meaning in Meaning]?: Read } = {
  list,
  money,
  price: money,
  code,
  id: reference,
  text,
  phone: text,
  account: text,
  identity: text,
  progress,
}

/** Some servers add a time to a day, and have a day for none. */
const day = /^(\d{4}-\d\d-\d\d)( 00:00(:00)?)?$/
export function readDay(text: string) {
  const [, found = text] = (text[4] === '-' && day.exec(text)) || []
  return found === '0000-00-00' ? '' : found
}

/** Some servers write an empty list as {}. An empty record can be read as a list, too. */
const isNothing = (value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !Object.keys(value).length

function readField(name: string, value: unknown) {
  // Without `children` an entry is a leaf of its tree, with an empty list it is a branch. Fields can do without `props`.
  if ((name === 'children' || name === 'props') && value === null) return undefined
  if (isNothing(value)) return []
  const plain = typeof value === 'string' ? readDay(value) : (value ?? '')
  const meaning = meaningOf(name)
  return (meaning && reads[meaning]?.(plain)) ?? plain
}

/** The fields that were changed in the objects of an answer, as the server had written them. */
const rawFields = new WeakMap<object, Record<string, unknown>>()

function read(value: object) {
  if (Array.isArray(value)) {
    for (const entry of value) if (entry && typeof entry === 'object') read(entry)
    return
  }
  const fields = value as Record<string, unknown>
  let changed: Record<string, unknown> | undefined
  for (const name of Object.keys(fields)) {
    const raw = fields[name]
    const field = readField(name, raw)
    if (field !== raw) {
      fields[name] = field
      // A list goes back as a list, whatever its server makes of it.
      if (!Array.isArray(field) || Object(raw) !== raw) {
        changed ??= {}
        changed[name] = raw
      }
    }
    if (field && typeof field === 'object') read(field)
  }
  if (changed) rawFields.set(value, changed)
}

/**
 * Something that a call has answered, copied as the server had written it, for what goes back to it. Works with what
 * `requestApi` gave, and with any part of it, but not with copies.
 */
export function rawOf<T>(answered: T): T {
  if (Array.isArray(answered)) return answered.map(rawOf) as T
  if (!answered || typeof answered !== 'object') return answered
  const fields = Object.entries({ ...answered, ...rawFields.get(toRaw(answered)) })
  return Object.fromEntries(fields.map(([name, value]) => [name, rawOf(value)])) as T
}

/** Numbers beyond these digits would lose their last ones, so they become texts. */
const long = /"(?:[^"\\]|\\.)*"|-?\d{16,}(?![\d.eE])/g
const mayBeLong = /[[:,]\s*-?\d{16}/

/** Reads the text of an answer. */
export function parseAnswer(text: string) {
  const result = JSON.parse(
    mayBeLong.test(text) ? text.replace(long, part => (part.startsWith('"') ? part : `"${part}"`)) : text,
  )
  if (!result || typeof result !== 'object') throw new Error('empty answer')
  result.data ??= null
  read(result)
  return result
}

import { toRaw } from 'vue'
import { type Meaning, meaningOf } from '@/utils/meanings'

/*
 * Servers write the same facts in different ways: 99 or "99", true or "1", null or an empty text. This file gives them
 * one form before any page sees them: codes and flags are numbers (a flag that is off is 0, or empty), yuan are texts
 * with two decimals, names are texts, lists are lists, dates have no 00:00, and whatever is missing is an empty text.
 * Everything else stays as it came. The name of a field and its value decide what it is, so that the "1" of a house
 * number stays a text.
 */

type Read = (value: unknown) => unknown

const code: Read = value => {
  if (typeof value === 'boolean') return Number(value)
  return typeof value === 'string' && /^(0|-?[1-9]\d{0,8})$/.test(value) ? Number(value) : value
}

/** 12.5 and "12.5" become "12.50". Further decimals stay. */
const money: Read = value => {
  const text = typeof value === 'number' ? String(value) : value
  if (typeof text !== 'string' || !/^-?\d+(\.\d?)?$/.test(text)) return text
  const [whole, cents = ''] = text.split('.')
  return `${whole}.${cents.padEnd(2, '0')}`
}

/** Some texts come as numbers, such as phone numbers, or 13 as the name of a tax rate. */
const text: Read = value => (typeof value === 'number' ? String(value) : value)

/** No record has the id 0: it means that none is chosen. */
const reference: Read = value => (value === 0 || value === '0' ? '' : value)

/** Some servers send the progress of a task as {"progress": 40}. */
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

/** Some servers add 00:00 to a date, and write 0000-00-00 for none. */
const day = /^(\d{4}-\d\d-\d\d)( 00:00(:00)?)?$/
export function readDay(text: string) {
  const [, found = text] = (text[4] === '-' && day.exec(text)) || []
  return found === '0000-00-00' ? '' : found
}

/** Some servers write an empty list as {}. Reading an empty record as a list does no harm. */
const isNothing = (value: unknown) =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !Object.keys(value).length

function readField(name: string, value: unknown) {
  // Missing, not empty: with `children: []`, a leaf would count as a branch, and `props: ''` can't be parsed as JSON.
  if ((name === 'children' || name === 'props') && value === null) return undefined
  if (isNothing(value)) return []
  const plain = typeof value === 'string' ? readDay(value) : (value ?? '')
  const meaning = meaningOf(name)
  return (meaning && reads[meaning]?.(plain)) ?? plain
}

/** For each object of an answer, the fields that `read` has changed, with the values that the server sent. */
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
      // Lists are sent back as lists, even if the server wrote them as objects.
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
 * Copies an answer with the values that the server sent, so that they can be sent back unchanged. Takes an answer of
 * `requestApi` or any part of it, but not a copy. A field that `read` has changed gets the server's value back, even if
 * it was edited since.
 */
export function rawOf<T>(answered: T): T {
  if (Array.isArray(answered)) return answered.map(rawOf) as T
  if (!answered || typeof answered !== 'object') return answered
  const fields = Object.entries({ ...answered, ...rawFields.get(toRaw(answered)) })
  return Object.fromEntries(fields.map(([name, value]) => [name, rawOf(value)])) as T
}

/** JavaScript can round integers with 16 digits or more, so they become texts. */
const long = /"(?:[^"\\]|\\.)*"|-?\d{16,}(?![\d.eE])/g
const mayBeLong = /[[:,]\s*-?\d{16}/

export function parseAnswer(text: string) {
  const result = JSON.parse(
    mayBeLong.test(text) ? text.replace(long, part => (part.startsWith('"') ? part : `"${part}"`)) : text,
  )
  if (!result || typeof result !== 'object') throw new Error('empty answer')
  result.data ??= null
  read(result)
  return result
}

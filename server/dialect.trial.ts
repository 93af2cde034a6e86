import { kinds } from './kinds'
import type { Data } from './values'

/*
 * The app also works with servers that write the same data in different ways. Tests translate the answers of this
 * server into such a dialect, and the app has to show the same.
 */

interface Words {
  /** How it writes texts and numbers, flags, days, missing days and ids, and empty lists and objects. */
  value: (value: string | number) => unknown
  flag: (value: boolean) => unknown
  day: (day: string) => string
  noDay?: string
  noId?: string
  emptyList?: null
  emptyObject?: object
}

const dialects = {
  /** Numbers are texts, days have a time, and missing days and ids are zeros. */
  texts: {
    value: String,
    flag: value => (value ? '1' : '0'),
    day: day => `${day} 00:00:00`,
    noDay: '0000-00-00',
    noId: '0',
    emptyList: null,
    emptyObject: [],
  },
  /** Texts that look like numbers are numbers, ids have 19 digits, and empty values are not sent. */
  numbers: {
    value: value => (/^-?(0|[1-9]\d{0,14})(\.\d+)?$/.test(String(value)) ? Number(value) : value),
    flag: value => value,
    day: day => day,
  },
} satisfies Record<string, Words>
export type Dialect = keyof typeof dialects

const ids = new Set(
  [...kinds.values()].flatMap(({ references, lines }) => [
    ...references.map(({ field }) => field),
    ...Object.values(lines).flatMap(line => line.map(({ field }) => field)),
  ]),
)
const isId = (name: string) => /^(id|ids|pid|process_id|value)$/.test(name) || ids.has(name)
const isFlag = (name: string) => /^(is|can)_|^(required|visible)$/.test(name)
const isDay = (name: string) => /(time|date)$/.test(name)

/** An id of 19 digits that contains the original one. */
const longId = (id: string) => `7300000000000${id.padStart(6, '0')}`

export function translate(answer: string, name: Dialect): string {
  const dialect: Words = dialects[name]
  const long = name === 'numbers'

  function nothing(key: string) {
    if (isDay(key)) return dialect.noDay
    if (/(_id|photo)$/.test(key) && dialect.noId) return dialect.noId
    return long ? undefined : null
  }
  function field(key: string, value: unknown): unknown {
    if (Array.isArray(value)) return value.length ? value.map(entry => field('', entry)) : dialect.emptyList
    if (value && typeof value === 'object') {
      const entries = Object.entries(value).map(([key, entry]) => [key, field(key, entry)])
      return entries.length ? Object.fromEntries(entries) : dialect.emptyObject
    }
    if (key === 'options' && value) return plain(field('', JSON.parse(String(value))), '"$1"')
    if (value === '' || value === null) return nothing(key)
    if (typeof value === 'boolean') return dialect.flag(value)
    if (isFlag(key) && (value === 0 || value === 1)) return dialect.flag(value === 1)
    const text = String(value)
    if (/^\d{4}-\d\d-\d\d$/.test(text)) return dialect.day(text)
    // JavaScript would round numbers of 19 digits: `plain` turns these texts into numbers.
    if (long && /^\d{4,6}(,\d{4,6})*$/.test(text) && isId(key))
      return text.includes(',') ? text.split(',').map(longId).join(',') : `number:${longId(text)}`
    return dialect.value(value as string | number)
  }
  const { code, msg, data } = JSON.parse(answer) as Data
  const translated = { code: dialect.value(code), msg, data: field('data', data) }
  return plain(translated, '$1')
}
const plain = (value: unknown, id: string) => JSON.stringify(value).replace(/"number:(\d+)"/g, id)

/** Translates a request of the app back for this server. */
export const understand = (request: string) =>
  request
    .replace(/7300000000000(\d{6})/g, (_, id: string) => String(Number(id)))
    .replaceAll('"0000-00-00"', '""')

import { rawOf } from '@/api/answers'
import { isSame } from '@/forms/choices'
import type { Values } from '@/forms/types'
import { numberToString } from '@/utils/text'
import type { AnyRecord } from '../record'
import { isEmpty } from '../shown/texts'

/*
 * While a form is open, somebody else may change the record. What there is then is called
 *
 * - `raw`: the record as the server has written it
 * - `shown`: the values with which the form has started, as they are sent
 * - `sent`: the values as they are sent now
 */

/** Without the addresses of files, which may be others in each answer. Codes travel as numbers here and as texts there. */
const textOf = (value: unknown) =>
  JSON.stringify(value ?? '', (name, part) => (/url$/.test(name) ? undefined : numberToString(part)))

/** The names of the values that differ. */
export const changedNames = (before: Values, now: Values) =>
  Object.keys(before).filter(name => textOf(before[name]) !== textOf(now[name]))

/** Whether a value is stored as it was sent. 10 yuan come back as 10.00, nothing as 0, and a new line with its id. */
export function isStored(sent: unknown, stored: unknown): boolean {
  if (textOf(sent) === textOf(stored)) return true
  if (!sent || !stored || typeof sent !== 'object' || typeof stored !== 'object')
    return Number(sent || 0) === Number(stored || 0)
  // A form says more of a new file than any server keeps.
  if ('filename' in sent) return isSame((sent as Values).id, (stored as Values).id)
  if (Array.isArray(sent) && sent.length !== (stored as unknown[]).length) return false
  return Object.entries(sent).every(([name, part]) => isStored(part, (stored as Values)[name]))
}

/**
 * What goes to the server: the values that the user has left alone as they came from there, and so those of each line.
 * What came empty goes out as from a new form.
 */
export const withRaw = (sent: Values, shown: Values, raw: AnyRecord): Values =>
  Object.fromEntries(
    Object.entries(sent).map(([name, value]) => {
      const came = raw[name]
      if (!(name in shown) || isEmpty(came)) return [name, value]
      if (Array.isArray(value)) return [name, linesWithRaw(value, shown[name], came)]
      return [name, textOf(value) === textOf(shown[name]) ? came : value]
    }),
  )
function linesWithRaw(sent: AnyRecord[], shown: unknown, raw: unknown): unknown[] {
  if (!Array.isArray(shown) || !Array.isArray(raw)) return sent
  const places = new Map(shown.map((line, place) => [textOf(line), place]))
  const withUntouched = (line: AnyRecord) => {
    const known = findLine(shown, line)
    if (!known) return line
    const untouched = { ...raw[shown.indexOf(known)] }
    for (const name of changedNames(known, line)) delete untouched[name]
    return { ...line, ...untouched }
  }
  return sent.map(line => raw[places.get(textOf(line)) ?? -1] ?? withUntouched(line))
}

/** The line among others. New ones have no id yet. */
export const findLine = (lines: readonly AnyRecord[], { id }: AnyRecord) =>
  id ? lines.find(line => isSame(line.id, id)) : undefined

/** What a record holds of these values. */
export const heldBy = <T extends object>(values: T, record: AnyRecord) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, record[name] ?? value])) as T

/** For forms of their own: what the user has changed of `before`, and all else as it is stored by now. */
export function withStored(values: Values, before: Values, stored: AnyRecord): Values {
  const untouched = new Set(Object.keys(stored))
  for (const name of changedNames(before, values)) untouched.delete(name)
  const now = rawOf(stored)
  return Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, untouched.has(name) ? now[name] : value]),
  )
}

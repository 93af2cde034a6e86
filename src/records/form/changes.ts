import { rawOf } from '@/api/answers'
import { isSame } from '@/forms/choices'
import type { Values } from '@/forms/types'
import { numberToString } from '@/utils/text'
import type { AnyRecord } from '../record'
import { isEmpty } from '../shown/texts'

/*
 * Detect changes to a record, by the user or by somebody else while its form is open. The parameters are:
 *
 * - `raw`: the record as the server sent it
 * - `shown`: the values with which the form started, encoded for the server
 * - `sent`: the current values, encoded for the server
 */

/** For comparisons. Ignores the URLs of files, which can change any time, and whether codes are numbers or texts. */
const textOf = (value: unknown) =>
  JSON.stringify(value ?? '', (name, part) => (/url$/.test(name) ? undefined : numberToString(part)))

/** The names of the values in `before` that differ now. */
export const changedNames = (before: Values, now: Values) =>
  Object.keys(before).filter(name => textOf(before[name]) !== textOf(now[name]))

/** Whether a value is stored as it was sent. 10 yuan come back as 10.00, empty values as 0, new lines with an id. */
export function isStored(sent: unknown, stored: unknown): boolean {
  if (textOf(sent) === textOf(stored)) return true
  if (!sent || !stored || typeof sent !== 'object' || typeof stored !== 'object')
    return Number(sent || 0) === Number(stored || 0)
  // Forms hold more details of a new file than servers store.
  if ('filename' in sent) return isSame((sent as Values).id, (stored as Values).id)
  if (Array.isArray(sent) && sent.length !== (stored as unknown[]).length) return false
  return Object.entries(sent).every(([name, part]) => isStored(part, (stored as Values)[name]))
}

/**
 * The values to save. Those that the user hasn't changed are sent back as they came, also within lines. Values that
 * came empty are sent as a new form would send them.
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

/** Finds a line by its id. New lines have none yet. */
export const findLine = (lines: readonly AnyRecord[], { id }: AnyRecord) =>
  id ? lines.find(line => isSame(line.id, id)) : undefined

/** The fields of `values`, each with its value in `record` if there is one. */
export const heldBy = <T extends object>(values: T, record: AnyRecord) =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, record[name] ?? value])) as T

/** For forms without `useRecordForm`: the user's changes since `before`, and all other values as stored now. */
export function withStored(values: Values, before: Values, stored: AnyRecord): Values {
  const untouched = new Set(Object.keys(stored))
  for (const name of changedNames(before, values)) untouched.delete(name)
  const now = rawOf(stored)
  return Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, untouched.has(name) ? now[name] : value]),
  )
}

import { asItCame } from '@/api/answers'
import { isSame } from '@/forms/choices'
import { userKnows } from '@/forms/saving'
import type { Id, Values } from '@/forms/types'
import { notice } from '@/platform/messages'
import { meaningOf } from '@/utils/meanings'
import type { AnyLines } from '../lines'
import type { AnyRecord } from '../record'
import { arrived } from '../shown/arrived'
import { isEmpty } from '../shown/texts'

/*
 * While a form is open, its user changes some of what it has shown, and somebody else may change the record. Both is
 * measured from what the form has shown, with all values as they are sent.
 */

/** A file is known by its id: its address may be another in each answer. */
const known = (name: string, value: unknown) => (/url$/.test(name) ? undefined : value)
const textOf = (value: unknown) => JSON.stringify(value ?? '', known)

/** The names of the values that are others now. */
export const changedNames = (before: Values, now: Values) =>
  Object.keys(before).filter(name => textOf(before[name]) !== textOf(now[name]))

/** An amount that was typed as 10 comes back as 10.00. */
const isEqual = (a: unknown, b: unknown) => isSame(a, b) || (Boolean(a && b) && Number(a) === Number(b))
/** Whether a value was stored as it was sent. */
export const isWritten = (name: string, sent: unknown, stored: unknown) =>
  textOf(sent) === textOf(stored) || (/money|price/.test(meaningOf(name) ?? '') && isEqual(sent, stored))

/** What the user has left alone goes back as it came, lines one by one. */
export function asTheyCame(sent: Values, shown: Values, came: AnyRecord): Values {
  const changed = new Set(changedNames(shown, sent))
  const back = Object.entries(sent).map(([name, value]) => {
    if (!(name in shown && name in came)) return [name, value]
    if (!changed.has(name)) return [name, isOtherwise(value, came[name]) ? value : came[name]]
    return [name, Array.isArray(value) ? linesAsTheyCame(value, shown[name], came[name]) : value]
  })
  return Object.fromEntries(back)
}
/**
 * What came empty goes out as from a new form. Of files there may have been only the list beside their ids, and a list
 * of them may have come as the text that is stored.
 */
const isOtherwise = (value: unknown, came: unknown) =>
  isEmpty(came) || (Array.isArray(value) && typeof came === 'string')
function linesAsTheyCame(lines: unknown[], shown: unknown, came: unknown) {
  if (!Array.isArray(shown) || !came || typeof came !== 'object') return lines
  const written: unknown[] = Object.values(came)
  const places = new Map(shown.map((line, place) => [textOf(line), place]))
  return lines.map(line => written[places.get(textOf(line)) ?? -1] ?? line)
}

/**
 * Lines that both may have changed. What the user has changed, added or removed stays so; all else is as it is now, and
 * what is `computed` of both is worked out anew. Without ids nobody can tell which is which: then all are his.
 */
export function mergeLines<Line extends { id?: Id | undefined }>(
  mine: readonly Line[],
  before: readonly Line[],
  now: readonly Line[],
  declared: Pick<AnyLines, 'computed' | 'key' | 'editor'> = {},
): Line[] {
  if (![...before, ...now].every(({ id }) => id)) return [...mine]
  const byId = (lines: readonly Line[]) => new Map(lines.map(line => [String(line.id), line]))
  const [shown, present] = [byId(before), byId(now)]
  const added = now.filter(({ id }) => !shown.has(String(id)))
  const merged = mine.flatMap(line => {
    const was = shown.get(String(line.id))
    if (!was) {
      const place = added.findIndex(other => isTwin(declared, line, other))
      const [twin] = place < 0 ? [] : added.splice(place, 1)
      return twin ? { ...twin, ...only(line, unwritten(line, twin)), id: twin.id } : line
    }
    const is = present.get(String(line.id))
    const own = changedNames(line, was)
    if (!own.length) return is ?? []
    if (!is || textOf(is) === textOf(was)) return line
    const kept = unwritten(only(line, own), is)
    return kept.length ? arrived(declared, { ...is, ...only(line, kept) }) : is
  })
  return [...merged, ...added]
}
const unwritten = (line: AnyRecord, stored: AnyRecord) =>
  Object.keys(line).filter(name => !isWritten(name, line[name], stored[name]))
/** An added line may be there already: by a save that got no answer, or because somebody else had the same in mind. */
function isTwin({ key, editor }: Pick<AnyLines, 'key' | 'editor'>, line: AnyRecord, other: AnyRecord) {
  const names = key ? [key] : Object.keys(editor?.fields ?? {})
  return names.length > 0 && names.every(name => isEqual(line[name], other[name]))
}
const only = (line: AnyRecord, names: readonly string[]) =>
  Object.fromEntries(names.map(name => [name, line[name]]))

/**
 * Tells somebody whose record another one has `changed` what is new in his form, and what is still `mine`. What has none
 * of the `titles` he doesn't see.
 */
export async function tellChanges(
  changed: readonly string[],
  mine: readonly string[],
  titles: Readonly<Record<string, string>>,
) {
  const listed = (isMine: boolean) =>
    changed
      .flatMap(name => (mine.includes(name) === isMine && titles[name]) || [])
      .map(title => `「${title}」`)
  const [taken, kept] = [listed(false).join(''), listed(true).join('')]
  await notice(
    [
      '这条记录在您填写期间有了更新。',
      taken && `${taken}已换成最新内容。`,
      kept && `${kept}也有改动，仍是您填写的内容。`,
      '您填写的内容都还在，请核对后再提交一次。',
    ].join(''),
  )
}

/**
 * The same for a form whose `values` hold a record as it is. `look` fetches the record, and `titles` are what the user
 * calls its fields.
 */
export function useShown(
  values: Values,
  look: () => Promise<AnyRecord>,
  titles: Readonly<Record<string, string>>,
) {
  let came: AnyRecord = {}
  let shown: Values = {}
  function show(record: AnyRecord) {
    came = asItCame(record)
    for (const name of Object.keys(values)) values[name] = record[name] ?? values[name]
    shown = { ...values }
  }
  /** Shows the record as it is now, beside what the user has typed until then. */
  async function refresh() {
    const now = await look()
    const [before, entered] = [shown, { ...values }]
    show(now)
    // What both have written alike, or the user himself by a save without an answer, is no news.
    const isNews = (name: string) => !isWritten(name, entered[name], shown[name])
    const mine = changedNames(before, entered).filter(isNews)
    Object.assign(values, only(entered, mine))
    return { changed: changedNames(before, shown).filter(isNews), mine }
  }
  let completed: Promise<unknown> | undefined
  /** Shows what comes from a list, which may not know all of it; the rest follows. */
  function showListed(record: AnyRecord) {
    show(record)
    completed = refresh().catch(() => {})
  }
  /** What goes back. When somebody else has changed the record, the user sees that first. */
  async function toSend() {
    await completed
    const { changed, mine } = await refresh()
    if (!changed.length) return asTheyCame(values, shown, came)
    await tellChanges(changed, mine, titles)
    throw userKnows
  }
  return { show, showListed, toSend }
}

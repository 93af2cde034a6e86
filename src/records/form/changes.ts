import { rawOf } from '@/api/answers'
import { isSame } from '@/forms/choices'
import { userKnows } from '@/forms/saving'
import type { Id, Values } from '@/forms/types'
import { notice } from '@/platform/messages'
import { meaningOf } from '@/utils/meanings'
import type { AnyLines } from '../lines'
import type { AnyRecord } from '../record'
import { completeRecord } from '../shown/completeRecord'
import { isEmpty } from '../shown/texts'

/*
 * While a form is open, its user fills it in, and somebody else may change the record. What there is then is called
 *
 * - `raw`: the record as the server has written it
 * - `stored`: the same as pages read it
 * - `shown`: the values with which the form has started, as they are sent
 * - `typed`: what its user has changed of them, by hand or by a choice
 * - `changed`: what somebody else has changed of them
 * - `sent`: the values as they are sent now
 */

/** Without the addresses of files, which may be others in each answer. */
const textOf = (value: unknown) =>
  JSON.stringify(value ?? '', (name, part) => (/url$/.test(name) ? undefined : part))

/** The names of the values that differ. */
export const changedNames = (before: Values, now: Values) =>
  Object.keys(before).filter(name => textOf(before[name]) !== textOf(now[name]))

/** An amount that was typed as 10 comes back as 10.00. */
const isEqual = (a: unknown, b: unknown) => isSame(a, b) || (Boolean(a && b) && Number(a) === Number(b))
/** Whether a value is stored as it was sent. */
export const isStored = (name: string, sent: unknown, stored: unknown) =>
  textOf(sent) === textOf(stored) || (/money|price/.test(meaningOf(name) ?? '') && isEqual(sent, stored))

/** What goes to the server: the values that the user has left alone as they came from there, and so lines one by one. */
export function withRaw(sent: Values, shown: Values, raw: AnyRecord): Values {
  const typed = new Set(changedNames(shown, sent))
  const values = Object.entries(sent).map(([name, value]) => {
    if (!(name in shown && name in raw)) return [name, value]
    if (!typed.has(name)) return [name, mustStay(value, raw[name]) ? value : raw[name]]
    return [name, Array.isArray(value) ? linesWithRaw(value, shown[name], raw[name]) : value]
  })
  return Object.fromEntries(values)
}
/**
 * What came empty goes out as from a new form. Of files there may have been only the list beside their ids, and a list
 * of them may have come as the text that is stored.
 */
const mustStay = (value: unknown, raw: unknown) =>
  isEmpty(raw) || (Array.isArray(value) && typeof raw === 'string')
function linesWithRaw(sent: unknown[], shown: unknown, raw: unknown) {
  if (!Array.isArray(shown) || !raw || typeof raw !== 'object') return sent
  const rawLines: unknown[] = Object.values(raw)
  const places = new Map(shown.map((line, place) => [textOf(line), place]))
  return sent.map(line => rawLines[places.get(textOf(line)) ?? -1] ?? line)
}

/**
 * Lines that both may have changed. What the user has changed, added or removed stays so; all else is as it is stored
 * now, and what is `computed` of both is worked out anew. Without ids nobody can tell which is which: then all are his.
 */
export function mergeLines<Line extends { id?: Id | undefined }>(
  typed: readonly Line[],
  shown: readonly Line[],
  stored: readonly Line[],
  declared: Pick<AnyLines, 'computed' | 'key' | 'editor'> = {},
): Line[] {
  if (![...shown, ...stored].every(({ id }) => id)) return [...typed]
  const byId = (lines: readonly Line[]) => new Map(lines.map(line => [String(line.id), line]))
  const [before, now] = [byId(shown), byId(stored)]
  const added = stored.filter(({ id }) => !before.has(String(id)))
  const merged = typed.flatMap(line => {
    const old = before.get(String(line.id))
    if (!old) {
      const place = added.findIndex(other => isTwin(declared, line, other))
      const [twin] = place < 0 ? [] : added.splice(place, 1)
      return twin ? { ...twin, ...only(line, notStored(line, twin)), id: twin.id } : line
    }
    const current = now.get(String(line.id))
    const own = changedNames(line, old)
    if (!own.length) return current ?? []
    if (!current || textOf(current) === textOf(old)) return line
    const kept = notStored(only(line, own), current)
    return kept.length ? completeRecord(declared, { ...current, ...only(line, kept) }) : current
  })
  return [...merged, ...added]
}
const notStored = (line: AnyRecord, stored: AnyRecord) =>
  Object.keys(line).filter(name => !isStored(name, line[name], stored[name]))
/** An added line may be there already: by a save that got no answer, or because somebody else had the same in mind. */
function isTwin({ key, editor }: Pick<AnyLines, 'key' | 'editor'>, line: AnyRecord, other: AnyRecord) {
  const names = key ? [key] : Object.keys(editor?.fields ?? {})
  return names.length > 0 && names.every(name => isEqual(line[name], other[name]))
}
const only = (line: AnyRecord, names: readonly string[]) =>
  Object.fromEntries(names.map(name => [name, line[name]]))

/**
 * Tells the user what somebody else has `changed` in his form, and which of it still holds what he has `typed`. Only
 * fields with a title are named.
 */
export async function tellChanges(
  changed: readonly string[],
  typed: readonly string[],
  titles: Readonly<Record<string, string>>,
) {
  const listed = (isTyped: boolean) =>
    changed
      .flatMap(name => (typed.includes(name) === isTyped && titles[name]) || [])
      .map(title => `「${title}」`)
      .join('')
  const [replaced, kept] = [listed(false), listed(true)]
  await notice(
    [
      '这条记录在您填写期间有了更新。',
      replaced && `${replaced}已换成最新内容。`,
      kept && `${kept}也有改动，仍是您填写的内容。`,
      '您填写的内容都还在，请核对后再提交一次。',
    ].join(''),
  )
}

/**
 * The same for a form of its own, whose `values` hold a record as it is. `look` fetches the record, and `titles` are what
 * the user calls its fields.
 */
export function useShown(
  values: Values,
  look: () => Promise<AnyRecord>,
  titles: Readonly<Record<string, string>>,
) {
  let raw: AnyRecord = {}
  let shown: Values = {}
  function show(record: AnyRecord) {
    raw = rawOf(record)
    for (const name of Object.keys(values)) values[name] = record[name] ?? values[name]
    shown = { ...values }
  }
  /** Shows the record as it is now, beside what the user has typed until then. */
  async function refresh() {
    const stored = await look()
    const [before, sent] = [shown, { ...values }]
    show(stored)
    // What both have written alike, or the user himself by a save without an answer, is no news.
    const isNews = (name: string) => !isStored(name, sent[name], shown[name])
    const typed = changedNames(before, sent).filter(isNews)
    Object.assign(values, only(sent, typed))
    return { changed: changedNames(before, shown).filter(isNews), typed }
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
    const { changed, typed } = await refresh()
    if (!changed.length) return withRaw(values, shown, raw)
    await tellChanges(changed, typed, titles)
    throw userKnows
  }
  return { show, showListed, toSend }
}

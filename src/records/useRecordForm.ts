import { type EffectScope, effectScope, getCurrentScope, reactive, ref, shallowRef } from 'vue'
import { reasonOf } from '@/api'
import { asItCame } from '@/api/answers'
import { recordApi } from '@/api/records'
import { NoAnswer } from '@/api/request'
import { isSame } from '@/forms/choices'
import { decodeFormValues, encodeFormValues, isHidden, isTyped } from '@/forms/pipeline'
import { told, useClosing } from '@/forms/saving'
import type { FormFieldSetting, Values } from '@/forms/types'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { isMoney, money } from '@/utils/money'
import { asTheyCame, changedNames, interrupted, isWritten, mergeLines, tellChanges } from './changes'
import { arrived, followValues } from './computed'
import { connectFields } from './connectFields'
import type { AnyFamily, AnyRecord, Filed } from './family'
import { declaredFields, insertedField, insertRows, loadFields } from './fields'
import { type AnyLines, followLines } from './lines'
import { startWith } from './start'
import { useFetched } from './useFetched'
import { readRecord, startFields, write } from './values'

/** Adds a record of a family, or edits the one that the query names. What is `known` of it needn't be read at first. */
export function useRecordForm(family: AnyFamily, known?: AnyRecord) {
  const { query } = usePage()
  const given = family.given?.(query) ?? {}
  const api = recordApi<AnyRecord>(family.api, family.calls)
  const { fields: own, starts, inserts, computed } = family.form ?? {}
  // The id may be that of what a new record starts with.
  const { id = '' } = starts && !starts.by ? {} : query
  const lines = (family.form?.lines ?? {}) as Readonly<Record<string, AnyLines>>
  const declared = declaredFields(own, family.fields)

  const fields = ref<FormFieldSetting[]>([])
  const values = reactive<Values>({})
  let connection: ReturnType<typeof connectFields> | undefined
  let finishLines: ReturnType<typeof followLines> | undefined
  /** The edited record as the server has it, or what a new one starts with. */
  const stored = shallowRef<AnyRecord>({})
  /** The same as the server has written it, and as the form has shown it. */
  let came: AnyRecord | undefined
  let shown: Values = {}
  /** What the save counts for: of the edited record, or of the one that a new one starts with. */
  let version: Filed['version']
  /** No answer came to the last save, which may have stored all that the form holds. */
  let isUnanswered = false
  const scope = getCurrentScope()
  let connected: EffectScope | undefined

  const encoded = () => encodeFormValues(fields.value, values)
  /** What the user has changed of what the form has shown. */
  function typed() {
    const sent = encoded()
    const changed = changedNames(shown, sent).map(name => {
      const title = fields.value.find(field => field.name === name)?.props.title
      return { name, value: values[name], title, sent: sent[name] }
    })
    return { changed, before: shown }
  }
  const subject = `${family.api} ${id} ${JSON.stringify(given.body)}`
  async function look() {
    if (!id) return starts && (!starts.by || query[starts.by]) ? startWith(starts, query) : undefined
    const { data } = known ? { data: known } : await api.look(id)
    known = undefined
    return { record: data, start: data }
  }

  async function fetch() {
    const [found, answer] = await Promise.all([loadFields(family.marking, own), look()])
    const record = answer && arrived(id ? family : {}, answer.start, found)
    const { changed, before } = (interrupted.get(subject) as ReturnType<typeof typed> | undefined) ?? typed()
    interrupted.delete(subject)

    fields.value = found
    insertRows(fields.value, inserts, (title, text) => insertedField(title, text, values, family.fields))
    // What a stored record lacks is empty, not what a new one starts with.
    for (const { name, value } of fields.value) values[name] = id && !Array.isArray(value) ? '' : value
    for (const name of Object.keys(lines)) values[name] = given.values?.[name] ?? []
    if (!id) startFields(fields.value, values, declared)
    if (record) take(record)
    readRecord(fields.value, values, given.values ?? {})
    decodeFormValues(fields.value, values)

    came = answer && asItCame(answer.start)
    version = answer?.record.version
    // What the query fixes, or the form works out, says nothing about the record.
    const isOwn = (field: FormFieldSetting) =>
      !(field.name in { ...given.values, ...(!isTyped(field) && computed) })
    const names = [...fields.value.filter(isOwn).map(({ name }) => name), ...Object.keys(lines)]
    const all = encoded()
    shown = Object.fromEntries(names.map(name => [name, all[name]]))
    for (const { name, value, title, sent } of changed)
      if (name in lines) values[name] = mergeLines(value, before[name], values[name], lines[name])
      else if (!isWritten(name, sent, shown[name])) write(fields.value, values, name, value, title)

    connected?.stop()
    connected = scope?.run(() => effectScope())
    connected?.run(connect)
    return true
  }
  const { data: ready, problem, load } = useFetched(fetch, { once: true })

  /** Puts a stored record into the form. */
  function take(record: AnyRecord) {
    stored.value = record
    readRecord(fields.value, values, record)
    for (const name of Object.keys(lines)) values[name] = record[name] ?? []
  }

  function connect() {
    const { rules } = family
    connection = connectFields(fields.value, values, declared, { rules, editing: Boolean(id) })
    finishLines = followLines(lines, values)
    followValues(
      computed,
      values,
      fields.value.filter(isTyped).map(({ name }) => name),
    )
  }

  const user = useUserStore()
  /** The texts of the fields that make the title, in the order of the form, and who wrote it. */
  function title() {
    const parts = family.form?.title
    if (!parts) return {}
    const named = fields.value
      .filter(({ name }) => parts.includes(name))
      .map(({ name, props }) => props.title || (isMoney(name) ? money(values[name]) : values[name]) || '')
      .reduce((title, text) => (title ? `${title}_${text}` : `${text}`), '')
    return { title: `${named}_${user.userInfo?.username ?? ''}` }
  }

  /** What the query fixes; an edited record knows it itself. */
  const body = () =>
    Object.fromEntries(
      Object.entries(given.body ?? {}).map(([name, value]) => [name, value ?? stored.value[name] ?? '']),
    )

  /** Waits for all that the form still reads for what was chosen. */
  async function finish() {
    await connection?.finish()
    await finishLines?.()
  }
  const fill = (fills: Readonly<Record<string, string>>, record: AnyRecord) =>
    connection?.fill('', fills, record)

  /** Opens the picker of a field from elsewhere in the form. */
  const choose = (name: string) => fields.value.find(field => field.name === name)?.props.pick?.open()

  /** The record has the state that was wanted, and the form holds nothing that can't be compared with it. */
  function isStored(wanted: unknown) {
    const { approve_status: state = wanted } = stored.value
    const isState = Number(wanted) ? Number(state) > 0 : isSame(state, wanted)
    const known = new Set([...fields.value.map(({ name }) => name), ...Object.keys(lines)])
    return Boolean(id) && isState && Object.keys(values).every(name => known.has(name))
  }
  /**
   * Shows what somebody else has changed, beside all that the user has. He looks at it before he saves. It may have been
   * his own save, though, whose answer got lost.
   */
  async function takeOver({ approve_status: wanted }: Values) {
    const before = shown
    await fetch()
    const isDone = isUnanswered && !typed().changed.length && isStored(wanted)
    isUnanswered = false
    if (isDone) return
    const seen = fields.value.filter(field => !isHidden(field))
    const written = seen.filter(isTyped).map(({ name }) => name)
    const mine = changedNames(shown, encoded()).filter(name => written.includes(name))
    const titled = [...seen, ...Object.entries(lines).map(([name, { title }]) => ({ name, title }))]
    const titles = Object.fromEntries(titled.map(({ name, title }) => [name, title]))
    await tellChanges(changedNames(before, shown), mine, titles)
    throw told
  }
  /** Servers that count no versions refuse nothing that is out of date. */
  async function isOutdated() {
    if (!came || version !== undefined) return false
    const now = (await look())?.start
    return changedNames(came, asItCame(now)).some(name => name in shown)
  }
  /** The record is still as the form has shown it: what the server refuses is about something else. */
  const isSeen = async () => version !== undefined && (await look())?.record.version === version

  const close = useClosing()
  /** Saves the record with what the tapped button says of it. */
  async function save(chosen: Values) {
    if (connection?.capAmounts()) throw told
    if (await isOutdated()) await takeOver(chosen)
    else await send(chosen)
    await close(undefined, given.back)
  }
  async function send(chosen: Values) {
    const record = {
      ...asTheyCame(encoded(), shown, came ?? {}),
      ...body(),
      ...title(),
      ...chosen,
      ...(version !== undefined && { version }),
      id,
    }
    try {
      await (id ? api.edit(record) : api.add(record))
    } catch (failure) {
      if (failure instanceof NoAnswer) isUnanswered = true
      if ((failure as { code?: number }).code !== 409) throw failure
      if (came && !(await isSeen())) return takeOver(chosen)
      // The page before shows what has changed, such as what is still to be paid. After a save without an answer that
      // may be this very payment, which isn't to be offered again.
      if (!isUnanswered) interrupted.set(subject, typed())
      await close(reasonOf(failure))
      throw told
    }
  }

  return {
    id,
    given,
    fields,
    lines,
    values,
    stored,
    ready,
    problem,
    load,
    fill,
    choose,
    finish,
    save,
    capAmounts: () => connection?.capAmounts(),
  }
}

/** Fills fields from another record. */
export type Fill = ReturnType<typeof useRecordForm>['fill']

import { type EffectScope, effectScope, getCurrentScope, reactive, ref, shallowRef, watchEffect } from 'vue'
import { asItCame } from '@/api/answers'
import { recordApi } from '@/api/records'
import { useFetched } from '@/components/useFetched'
import { decodeFormValues, encodeFormValues, isTyped } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import { usePage } from '@/platform/pages'
import type { AnyFamily } from '../family'
import type { AnyLines } from '../lines'
import type { AnyRecord, Filed } from '../record'
import { arrived } from '../shown/arrived'
import { declaredFields, insertRows, loadFields } from '../shown/fields'
import { changedNames, isWritten, mergeLines } from './changes'
import { connectFields } from './connectFields'
import { followValues } from './followValues'
import { insertedField } from './insertedField'
import { keepTyped, takeTyped } from './interrupted'
import { followLines } from './lines'
import { startWith } from './start'
import { readNamed, readRecord, startFields, write } from './values'

/**
 * The form of a new record, or of the one that the query names. What is `known` of it needn't be read at first. Read
 * anew, it shows what has changed meanwhile, and keeps what the user has typed. `useRecordSave` saves it.
 */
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
  /**
   * The same as the form has shown it: as the server has written it, with all values as they are sent, and the version
   * that a save counts for.
   */
  const seen = shallowRef<Seen>({ shown: {} })
  const scope = getCurrentScope()
  let connected: EffectScope | undefined

  /** The values as they are sent. */
  const encoded = () => encodeFormValues(fields.value, values)
  /** What the user has changed of what the form has shown. */
  function typed() {
    const { shown } = seen.value
    const sent = encoded()
    const changed = changedNames(shown, sent).map(name => {
      const title = fields.value.find(field => field.name === name)?.props.title
      return { name, value: values[name], title, sent: sent[name] }
    })
    return { changed, before: shown }
  }
  const subject = `${family.api} ${id} ${JSON.stringify(given.body)}`
  /** What was typed is there when the form opens again. */
  const keep = () => keepTyped(subject, typed())

  /** The record as it is now, and what the form starts with. */
  async function look() {
    if (!id) return starts && (!starts.by || query[starts.by]) ? startWith(starts, query) : undefined
    const { data } = known ? { data: known } : await api.look(id)
    known = undefined
    return { record: data, start: data }
  }

  async function fetch() {
    const [found, answer] = await Promise.all([loadFields(family.marking, own), look()])
    const record = answer && arrived(id ? family : {}, answer.start, found)
    const { changed, before } = (takeTyped(subject) as ReturnType<typeof typed> | undefined) ?? typed()

    fields.value = found
    insertRows(fields.value, inserts, (title, text) => insertedField(title, text, values, family.fields))
    // What a stored record lacks is empty, not what a new one starts with.
    for (const { name, value } of fields.value) values[name] = id && !Array.isArray(value) ? '' : value
    for (const name of Object.keys(lines)) values[name] = given.values?.[name] ?? []
    if (!id) startFields(fields.value, values, declared)
    if (record) take(record)
    readRecord(fields.value, values, given.values ?? {})
    decodeFormValues(fields.value, values)

    // What the query fixes, or the form works out, says nothing about the record.
    const isOwn = (field: FormFieldSetting) =>
      !(field.name in { ...given.values, ...(!isTyped(field) && computed) })
    const names = [...fields.value.filter(isOwn).map(({ name }) => name), ...Object.keys(lines)]
    const all = encoded()
    const shown = Object.fromEntries(names.map(name => [name, all[name]]))
    seen.value = { came: answer && asItCame(answer.start), shown, version: answer?.record.version }
    for (const { name, value, title, sent } of changed)
      if (name in lines) values[name] = mergeLines(value, before[name], values[name], lines[name])
      else if (!isWritten(name, sent, shown[name])) write(fields.value, values, name, value, title)

    connected?.stop()
    connected = scope?.run(() => effectScope())
    connected?.run(() => connect(changed.map(({ name }) => name)))
    return true
  }
  const { data: ready, problem, load } = useFetched(fetch, { once: true })

  /** Puts a stored record into the form. */
  function take(record: AnyRecord) {
    stored.value = record
    readRecord(fields.value, values, record)
    for (const name of Object.keys(lines)) values[name] = record[name] ?? []
  }

  /** Brings the form to life, with what its user has `typed` already. */
  function connect(typed: readonly string[]) {
    const { rules } = family
    connection = connectFields(fields.value, values, declared, { rules, editing: Boolean(id) })
    // What lines add up to isn't typed, whatever the server's settings say.
    for (const [table, { totals = {} }] of Object.entries(lines))
      for (const { name, props } of fields.value)
        if (name in totals && !props.valuedisabled)
          watchEffect(() => {
            props.valuedisabled = values[table].length > 0
          })
    const settled = id ? fields.value.flatMap(({ name }) => (typed.includes(name) ? [] : name)) : []
    finishLines = followLines(lines, values, settled)
    followValues(
      computed,
      readNamed(fields.value, values),
      fields.value.filter(isTyped).map(({ name }) => name),
    )
  }

  /** Waits for all that the form still reads for what was chosen. */
  async function finish() {
    await connection?.finish()
    await finishLines?.()
  }
  const fill = (fills: Readonly<Record<string, string>>, record: AnyRecord) =>
    connection?.fill('', fills, record)

  /** Opens the picker of a field from elsewhere in the form. */
  const choose = (name: string) => fields.value.find(field => field.name === name)?.props.pick?.open()

  return {
    id,
    given,
    fields,
    lines,
    values,
    stored,
    seen,
    ready,
    problem,
    load,
    fetch,
    look,
    encoded,
    typed,
    keep,
    fill,
    choose,
    finish,
    capAmounts: () => connection?.capAmounts(),
  }
}

interface Seen {
  came?: AnyRecord | undefined
  shown: Values
  version?: Filed['version'] | undefined
}
/** Fills fields from another record. */
export type Fill = ReturnType<typeof useRecordForm>['fill']

import { type EffectScope, effectScope, getCurrentScope, reactive, ref, shallowRef, watchEffect } from 'vue'
import { rawOf } from '@/api/answers'
import { recordApi } from '@/api/records'
import { useFetched } from '@/components/useFetched'
import { decodeFormValues, encodeFormValues, isWritable } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import { usePage } from '@/platform/pages'
import type { AnyFamily } from '../family'
import type { AnyLines } from '../lines'
import type { AnyRecord, Filed } from '../record'
import { completeRecord } from '../shown/completeRecord'
import { declaredFields, insertRows, loadFields } from '../shown/pageFields'
import { changedNames, isStored, mergeLines } from './changes'
import { connectFields } from './connectFields'
import { followValues } from './followValues'
import { followLines } from './formLines'
import { insertedField } from './insertedField'
import { keepTyped, takeTyped } from './keptTyped'
import { startWith } from './startWith'
import { readNamed, readRecord, startFields, write } from './values'

/** What a form knows of the record that it has shown. `changes.ts` explains the words. */
interface Baseline {
  raw?: AnyRecord | undefined
  shown: Values
  /** A save counts for this version. */
  version?: Filed['version'] | undefined
}
/** A value that the user has changed. */
interface Typed {
  name: string
  value: unknown
  /** What he reads of it. */
  title: unknown
  sent: unknown
  shown: unknown
}

/**
 * The form of a new record, or of the one that the query names; `loaded` is that record if a page has read it already.
 * Fetched again, the form shows what has changed meanwhile, and keeps what its user has typed. `useRecordSave` saves it.
 */
export function useRecordForm(family: AnyFamily, loaded?: AnyRecord) {
  const { query } = usePage()
  const scope = getCurrentScope()
  const given = family.given?.(query) ?? {}
  const api = recordApi<AnyRecord>(family.api, family.calls)
  const { fields: own, starts, inserts, computed } = family.form ?? {}
  // The id may be that of what a new record starts with.
  const { id = '' } = starts && !starts.by ? {} : query
  const lines = (family.form?.lines ?? {}) as Readonly<Record<string, AnyLines>>
  const declared = declaredFields(own, family.fields)

  const fields = ref<FormFieldSetting[]>([])
  const values = reactive<Values>({})
  /** The edited record, or what a new one starts with. */
  const stored = shallowRef<AnyRecord>({})
  const baseline = shallowRef<Baseline>({ shown: {} })

  /** The values as they are sent. */
  const encoded = () => encodeFormValues(fields.value, values)
  function typed(): Typed[] {
    const { shown } = baseline.value
    const sent = encoded()
    return changedNames(shown, sent).map(name => {
      const title = fields.value.find(field => field.name === name)?.props.title
      return { name, value: values[name], title, sent: sent[name], shown: shown[name] }
    })
  }
  const subject = `${family.api} ${id} ${JSON.stringify(given.body)}`
  /** What was typed is there when the form opens again. */
  const keep = () => keepTyped(subject, typed())
  /** For a save that fails: its user may have left the form without waiting for that. */
  function keepIfLeft() {
    const hasLeft = !scope?.active
    if (hasLeft) keep()
    return hasLeft
  }

  /** The record as it is now, and what the form starts with. */
  async function look() {
    if (!id) return starts && (!starts.by || query[starts.by]) ? startWith(starts, query) : undefined
    const { data } = loaded ? { data: loaded } : await api.look(id)
    loaded = undefined
    return { record: data, start: data }
  }

  async function fetch() {
    const [found, answer] = await Promise.all([loadFields(family.marking, own), look()])
    const kept: Typed[] = takeTyped(subject) ?? typed()
    fields.value = found
    insertRows(fields.value, inserts, (title, text) => insertedField(title, text, values, family.fields))
    start(answer && completeRecord(id ? family : {}, answer.start, found))
    baseline.value = {
      raw: answer && rawOf(answer.start),
      shown: shownValues(),
      version: answer?.record.version,
    }
    kept.forEach(restore)
    connect(kept.map(({ name }) => name))
    return true
  }
  const { data: ready, problem, load } = useFetched(fetch, { once: true })

  /** Gives all fields and lines what they start with. */
  function start(record: AnyRecord | undefined) {
    // What a stored record lacks is empty, not what a new one starts with.
    for (const { name, value } of fields.value) values[name] = id && !Array.isArray(value) ? '' : value
    for (const name of Object.keys(lines)) values[name] = given.values?.[name] ?? []
    if (!id) startFields(fields.value, values, declared)
    if (record) {
      stored.value = record
      readRecord(fields.value, values, record)
      for (const name of Object.keys(lines)) values[name] = record[name] ?? []
    }
    readRecord(fields.value, values, given.values ?? {})
    decodeFormValues(fields.value, values)
  }

  /** What the query fixes, or the form works out, says nothing about the record. */
  function shownValues() {
    const isOwn = (field: FormFieldSetting) =>
      !(field.name in { ...given.values, ...(!isWritable(field) && computed) })
    const names = [...fields.value.filter(isOwn).map(({ name }) => name), ...Object.keys(lines)]
    const sent = encoded()
    return Object.fromEntries(names.map(name => [name, sent[name]]))
  }

  function restore({ name, value, title, sent, shown }: Typed) {
    if (name in lines)
      values[name] = mergeLines(value as AnyRecord[], shown as AnyRecord[], values[name], lines[name])
    else if (!isStored(name, sent, baseline.value.shown[name]))
      write(fields.value, values, name, value, title)
  }

  let connection: ReturnType<typeof connectFields> | undefined
  let connected: EffectScope | undefined
  /** Brings the form to life. Each time it is fetched, what has followed the old fields ends. */
  function connect(typed: readonly string[]) {
    connected?.stop()
    connected = scope?.run(() => effectScope())
    connected?.run(() => {
      connection = connectFields(fields.value, values, declared, {
        rules: family.rules,
        editing: Boolean(id),
      })
      lockTotals()
      const names = fields.value.map(({ name }) => name)
      followLines(lines, values, id ? names.filter(name => !typed.includes(name)) : [])
      followValues(
        computed,
        readNamed(fields.value, values),
        fields.value.filter(isWritable).map(({ name }) => name),
      )
    })
  }
  /** What lines add up to isn't typed, whatever the server's settings say. */
  function lockTotals() {
    for (const [table, { totals = {} }] of Object.entries(lines))
      for (const { name, props } of fields.value)
        if (name in totals && !props.valuedisabled)
          watchEffect(() => {
            props.valuedisabled = values[table].length > 0
          })
  }

  /** Waits for all that the form still reads for what was chosen. */
  async function finish() {
    try {
      await connection?.finish()
    } catch (failure) {
      keepIfLeft()
      throw failure
    }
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
    baseline,
    ready,
    problem,
    load,
    fetch,
    look,
    encoded,
    typed,
    keep,
    keepIfLeft,
    fill,
    choose,
    finish,
    capAmounts: () => connection?.capAmounts(),
  }
}

/** Fills fields from another record. */
export type Fill = ReturnType<typeof useRecordForm>['fill']

import {
  type EffectScope,
  effectScope,
  getCurrentScope,
  nextTick,
  reactive,
  ref,
  shallowRef,
  watchEffect,
} from 'vue'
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
import { isEmpty } from '../shown/texts'
import { changedNames, isStored } from './changes'
import { connectFields } from './connectFields'
import { followValues } from './followValues'
import { followLines } from './formLines'
import { insertedField } from './insertedField'
import { startWith } from './startWith'
import { readNamed, readRecord, startFields, write } from './values'

/** What a form has started with. */
interface Baseline {
  /** The record as the server has written it. */
  raw?: AnyRecord | undefined
  /** A save counts for this version. */
  version?: Filed['version'] | undefined
  /** What the record holds, as it is sent. */
  shown: Values
  /** The same, and of lines that its user has touched what these have started from. That is nobody's mistake. */
  known: Values
  /** The same as the rules of the form have left it. What differs from it, the user has touched. */
  settled: Values
}

/**
 * The form of a new record, or of the one that the query names; `loaded` is that record if a page has read it already.
 * `useRecordSave` saves it.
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
  const baseline: Baseline = { shown: {}, known: {}, settled: {} }

  /** The record as it is now, and what the form starts with. */
  async function fetchStart(): Promise<{ record: Filed; start: AnyRecord } | undefined> {
    if (!id) return starts && (!starts.by || query[starts.by]) ? startWith(starts, query) : undefined
    const record = loaded ?? (await api.look(id))
    loaded = undefined
    return { record, start: record }
  }

  /** Starts from what was fetched. `entered` is written over it, before the fields follow each other again. */
  async function startFrom(answer: Awaited<ReturnType<typeof fetchStart>>, entered: readonly Entered[] = []) {
    const found = await loadFields(family.marking, own)
    fields.value = found
    insertRows(fields.value, inserts, (title, text) => insertedField(title, text, values, family.fields))
    fillIn(answer && completeRecord(id ? family : {}, answer.start, found))
    baseline.raw = rawOf(answer?.start)
    baseline.version = answer?.record.version
    baseline.shown = sentOfRecord()
    const kept = Object.keys(lines).filter(name => touched.has(name))
    baseline.known = {
      ...baseline.shown,
      ...Object.fromEntries(kept.map(name => [name, baseline.known[name]])),
    }
    const isCleared = ({ name, value }: Entered) => Boolean(declared[name]?.from) && isEmpty(value)
    for (const entry of entered)
      if (!isCleared(entry)) {
        write(fields.value, values, entry.name, entry.value, entry.title)
        const field = fieldOf(entry.name)
        if (field) field.value = entry.stored
      }
    connect()
    // The next choice has to know what was there before.
    for (const { name } of entered.filter(isCleared)) fieldOf(name)?.props.pick?.clear?.()
    await nextTick()
    baseline.settled = sentOfRecord()
  }
  async function open() {
    await startFrom(await fetchStart())
    return true
  }
  const { data: ready, problem, load } = useFetched(open, { once: true })

  /** Gives all fields and lines what they start with. */
  function fillIn(record: AnyRecord | undefined) {
    // What a stored record lacks is empty, also in a copy of it, not what a new one starts with.
    const isWhole = Boolean(id || record?.id)
    for (const { name, value } of fields.value) values[name] = isWhole && !Array.isArray(value) ? '' : value
    for (const name of Object.keys(lines)) values[name] = given.values?.[name] ?? []
    if (!isWhole) startFields(fields.value, values, declared)
    if (record) {
      stored.value = record
      readRecord(fields.value, values, record)
      for (const name of Object.keys(lines)) values[name] = record[name] ?? []
    }
    readRecord(fields.value, values, given.values ?? {})
    decodeFormValues(fields.value, values)
  }

  /** The values as they are sent. */
  const encoded = () => encodeFormValues(fields.value, values)
  /** Those that the record holds: what the query fixes, or the form works out, says nothing about it. */
  function sentOfRecord(): Values {
    const isOwn = (field: FormFieldSetting) =>
      given.values?.[field.name] === undefined && (isWritable(field) || !(field.name in (computed ?? {})))
    const names = [...fields.value.filter(isOwn).map(({ name }) => name), ...Object.keys(lines)]
    const sent = encoded()
    return Object.fromEntries(names.map(name => [name, sent[name]]))
  }

  const fieldOf = (name: string) => fields.value.find(field => field.name === name)
  const touched = new Set<string>()
  /** Whatever was picked, filled in or locked is one choice, together with the lines. All else stands for itself. */
  function isPicked(name: string) {
    const field = fieldOf(name)
    const isFilled = Object.values(declared).some(other =>
      [...Object.keys(other?.fills ?? {}), ...(other?.clears ?? [])].includes(name),
    )
    const isTotal = Object.values(lines).some(({ totals = {} }) => name in totals)
    return !field || isFilled || isTotal || !isWritable(field) || isChosen(field)
  }
  /**
   * Starts anew when somebody else has changed the record: from the newest, with what the user has touched. Gives the
   * names of what has changed. What the record holds as he has entered it is no change, whoever has stored it.
   */
  async function restart() {
    const { raw: known = {}, shown: before, settled } = baseline
    const answer = await fetchStart()
    const raw = rawOf(answer?.start) ?? {}
    // Some servers leave out what is empty.
    if (![...changedNames(known, raw), ...changedNames(raw, known)].some(name => name in values)) {
      Object.assign(baseline, { raw, version: answer?.record.version })
      return []
    }
    const sent = encoded()
    following = Object.keys(workedOut).filter(name => !isPicked(name))
    for (const name of changedNames(settled, sent)) if (!following.includes(name)) touched.add(name)
    const picked = Object.keys({ ...given.values, ...before }).filter(isPicked)
    if (picked.some(name => touched.has(name))) for (const name of picked) touched.add(name)
    await startFrom(
      answer,
      [...touched].map(name => {
        const { value: stored, props } = fieldOf(name) ?? {}
        return { name, value: values[name], title: props?.title, stored }
      }),
    )
    const { shown: now } = baseline
    const expected = completeRecord({ computed: family.computed }, sent)
    return changedNames(before, now).filter(name => !isStored(expected[name], now[name]))
  }

  let connection: ReturnType<typeof connectFields> | undefined
  let connected: EffectScope | undefined
  /** What the form has worked out of other fields, and which fields held that when it started anew. */
  let workedOut: Values = {}
  let following: string[] = []
  /** Brings the form to life. What has followed earlier fields ends. */
  function connect() {
    connected?.stop()
    connected = scope?.run(() => effectScope())
    connected?.run(() => {
      connection = connectFields(fields.value, values, declared, {
        rules: family.rules,
        editing: Boolean(id),
      })
      lockTotals()
      followLines(lines, values, id ? fields.value.map(({ name }) => name) : [])
      const kept = fields.value.filter(field => isWritable(field) && !following.includes(field.name))
      const names = kept.map(({ name }) => name)
      workedOut = followValues(computed, readNamed(fields.value, values), names)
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

  const fill = (fills: Readonly<Record<string, string>>, record: AnyRecord) =>
    connection?.fill('', fills, record)

  /** Opens the picker of a field from elsewhere in the form. */
  const choose = (name: string) => fieldOf(name)?.props.pick?.open()

  return {
    id,
    given,
    fields,
    lines,
    values,
    stored,
    baseline,
    touched,
    ready,
    problem,
    load,
    restart,
    encoded,
    fill,
    choose,
    /** Waits for all that the form still reads for what was chosen. */
    finish: async () => connection?.finish(),
    capAmounts: () => connection?.capAmounts(),
  }
}

const isChosen = ({ props, _fc_drag_tag: kind }: FormFieldSetting) =>
  Boolean(props.pick) || /^(radio|checkbox|switch|tenderProject)$|select$/i.test(kind)

interface Entered {
  name: string
  value: unknown
  /** What the user reads of it. */
  title: unknown
  /** What it has started from. That he hasn't typed. */
  stored: unknown
}

/** Fills fields from another record. */
export type Fill = ReturnType<typeof useRecordForm>['fill']

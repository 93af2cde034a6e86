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
import { askBeforeLeaving } from '@/forms/saving'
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

/** The state in which a form started. */
interface Baseline {
  /** The record as the server sent it. */
  raw?: AnyRecord | undefined
  /** The version of the record. Saves send it, so that the server can detect changes by others. */
  version?: Filed['version'] | undefined
  /** The values of the record, encoded for the server. */
  shown: Values
  /**
   * The values that aren't validated again. Like `shown`, but if the user had edited lines before a `restart`, it still
   * has these lines as they were before the edits.
   */
  known: Values
  /** The values once the form was ready and its rules had run. The user has changed those that differ now. */
  settled: Values
}

/**
 * The form of a new record, or of the one whose id is in the query. `loaded` is that record, if a page has fetched it
 * already. `useRecordSave` saves the form.
 */
export function useRecordForm(family: AnyFamily, loaded?: AnyRecord) {
  const { query } = usePage()
  const scope = getCurrentScope()
  const given = family.given?.(query) ?? {}
  const api = recordApi<AnyRecord>(family.api, family.calls)
  const { fields: own, starts, inserts, computed } = family.form ?? {}
  // With `starts`, but no `starts.by`, the id in the query is that of another record, from which a new one starts.
  const { id = '' } = starts && !starts.by ? {} : query
  const lines = (family.form?.lines ?? {}) as Readonly<Record<string, AnyLines>>
  const declared = declaredFields(own, family.fields)

  const fields = ref<FormFieldSetting[]>([])
  const values = reactive<Values>({})
  /** The edited record, or what a new one starts with. */
  const stored = shallowRef<AnyRecord>({})
  const baseline: Baseline = { shown: {}, known: {}, settled: {} }

  /** Fetches the current record, and the values with which the form starts. */
  async function fetchStart(): Promise<{ record: Filed; start: AnyRecord } | undefined> {
    if (!id) return starts && (!starts.by || query[starts.by]) ? startWith(starts, query) : undefined
    const record = loaded ?? (await api.look(id))
    loaded = undefined
    return { record, start: record }
  }

  /** Fills the form from the fetched record, then restores what the user has `entered`, and connects the fields. */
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
    // `clear` remembers the old choice: dependent fields are only emptied if the next one differs.
    for (const { name } of entered.filter(isCleared)) fieldOf(name)?.props.pick?.clear?.()
    await nextTick()
    baseline.settled = sentOfRecord()
  }
  async function open() {
    await startFrom(await fetchStart())
    return true
  }
  const { data: ready, problem, load } = useFetched(open, { once: true })

  /** Sets the start values of all fields and lines. */
  function fillIn(record: AnyRecord | undefined) {
    // Fields missing in a stored record, or in a copy of one, are empty. Other new records get declared start values.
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

  const encoded = () => encodeFormValues(fields.value, values)
  /** The encoded values that come from the record, without those that the query sets or only the form computes. */
  function sentOfRecord(): Values {
    const isOwn = (field: FormFieldSetting) =>
      given.values?.[field.name] === undefined && (isWritable(field) || !(field.name in (computed ?? {})))
    const names = [...fields.value.filter(isOwn).map(({ name }) => name), ...Object.keys(lines)]
    const sent = encoded()
    return Object.fromEntries(names.map(name => [name, sent[name]]))
  }

  const fieldOf = (name: string) => fields.value.find(field => field.name === name)
  const touched = new Set<string>()
  /** Picked, filled-in and locked fields count as one value together with the lines. All others are independent. */
  function isPicked(name: string) {
    const field = fieldOf(name)
    const isFilled = Object.values(declared).some(other =>
      [...Object.keys(other?.fills ?? {}), ...(other?.clears ?? [])].includes(name),
    )
    const isTotal = Object.values(lines).some(({ totals = {} }) => name in totals)
    return !field || isFilled || isTotal || !isWritable(field) || isChosen(field)
  }
  /**
   * Fetches the record again. If somebody else has changed it, the form starts over from the newest version, and keeps
   * what the user has changed. Returns the names of the changed values, except those that equal the user's input.
   */
  async function restart() {
    const { raw: known = {}, shown: before, settled } = baseline
    const answer = await fetchStart()
    const raw = rawOf(answer?.start) ?? {}
    // Compare in both directions: some servers leave out empty values.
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
  /** The values that the form has computed, and the fields that still had a computed value when it started over. */
  let workedOut: Values = {}
  let following: string[] = []
  askBeforeLeaving(
    () => touched.size > 0 || changedNames(baseline.settled, encoded()).some(name => !(name in workedOut)),
  )
  /** Connects the fields with each other, and stops the watchers of the previous ones. */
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
  /** Makes the totals read-only while there are lines, whatever the server's settings say. */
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

  /** Opens the picker of a field, for example from a button elsewhere in the form. */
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
    /** Waits until everything that the choices fill in has arrived. See `startReading`. */
    finish: async () => connection?.finish(),
    capAmounts: () => connection?.capAmounts(),
  }
}

const isChosen = ({ props, _fc_drag_tag: kind }: FormFieldSetting) =>
  Boolean(props.pick) || /^(radio|checkbox|switch|tenderProject)$|select$/i.test(kind)

interface Entered {
  name: string
  value: unknown
  /** The text that is shown for the value, such as a name. */
  title: unknown
  /** The value before the user changed it. */
  stored: unknown
}

/** Fills fields from another record. */
export type Fill = ReturnType<typeof useRecordForm>['fill']

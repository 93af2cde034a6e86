import { getCurrentScope, reactive, ref, shallowRef } from 'vue'
import { recordApi } from '@/api/records'
import { decodeFormValues, encodeFormValues } from '@/forms/pipeline'
import { told, useClosing } from '@/forms/saving'
import type { FormFieldSetting, Values } from '@/forms/types'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { isMoney, money } from '@/utils/money'
import { arrived, followValues } from './computed'
import { connectFields } from './connectFields'
import type { AnyFamily, AnyRecord } from './family'
import { declaredFields, insertedField, insertRows, isTyped, loadFields } from './fields'
import { type AnyLines, followLines } from './lines'
import { startWith } from './start'
import { useFetched } from './useFetched'
import { fillFields, readRecord, startFields } from './values'

/** Adds a record of a family, or edits the one that the query names. */
export function useRecordForm(family: AnyFamily) {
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
  let capAmounts = () => false
  /** The edited record as the server has it, or what a new one starts with. */
  const stored = shallowRef<AnyRecord>({})
  const scope = getCurrentScope()

  async function fetch() {
    const [found, answer, started] = await Promise.all([
      loadFields(family.marking, own),
      id ? api.look(id) : undefined,
      !id && starts ? startWith(starts, query) : undefined,
    ])
    const record = answer ? arrived(family, answer.data, found) : started?.start
    fields.value = found
    insertRows(fields.value, inserts, (title, text) => insertedField(title, text, values, family.fields))
    for (const { name, value } of fields.value) values[name] = value
    for (const name of Object.keys(lines)) values[name] = given.values?.[name] ?? []
    if (!id) startFields(fields.value, values, declared)
    if (record) take(record)
    readRecord(fields.value, values, given.values ?? {})
    decodeFormValues(fields.value, values)
    scope?.run(connect)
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
    capAmounts = connectFields(fields.value, values, declared, { rules, editing: Boolean(id) })
    followLines(lines, values)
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

  const fill = (fills: Readonly<Record<string, string>>, record: AnyRecord) =>
    fillFields(fields.value, values, fills, record)

  const close = useClosing()
  async function save(approve_status: 0 | 1) {
    if (capAmounts()) throw told
    const record = {
      ...encodeFormValues(fields.value, values),
      ...body(),
      ...title(),
      ...(family.marking && { approve_status }),
      ...(id && { version: stored.value.version }),
      id,
    }
    await (id ? api.edit(record) : api.add(record))
    await close(undefined, given.back)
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
    save,
    capAmounts: () => capAmounts(),
  }
}

/** Fills fields from another record. */
export type Fill = ReturnType<typeof useRecordForm>['fill']

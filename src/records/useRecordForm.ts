import { getCurrentScope, reactive, ref, shallowRef } from 'vue'
import { recordApi } from '@/api/records'
import { decodeFormValues, encodeFormValues } from '@/forms/pipeline'
import { useClosing } from '@/forms/saving'
import type { FormFieldSetting, Values } from '@/forms/types'
import { usePage } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import type { AnyFamily, AnyField, AnyFields, AnyLines, AnyOwnFields, AnyRecord } from './family'
import { connectFields, filesOf, fillFields, insertFields, loadFields } from './fields'
import { followLines } from './lines'
import { nameKey } from './texts'

/** A record as it came, with what the client works out. */
export function arrived({ computed = {} }: Pick<AnyFamily, 'computed'>, record: AnyRecord): AnyRecord {
  const complete = { ...record }
  for (const [name, compute] of Object.entries(computed)) complete[name] = compute?.(complete)
  return complete
}

/** Adds a record of a family, or edits the one that the query names. */
export function useRecordForm(family: AnyFamily) {
  const { query } = usePage()
  const { id = '' } = query
  const given = family.given?.(query) ?? {}
  const api = recordApi<AnyRecord>(family.api)
  const own = family.form?.fields as AnyOwnFields | undefined
  const declared = { ...own, ...family.fields } as AnyFields
  const lines = (family.form?.lines ?? {}) as Readonly<Record<string, AnyLines>>

  const fields = ref<FormFieldSetting[]>([])
  const values = reactive<Values>({})
  /** Undefined while the form loads, then whether it can be used; a text says why not. */
  const problem = ref<string>()
  const ready = ref(false)
  let capAmounts = () => {}
  /** The edited record as the server has it. */
  const stored = shallowRef<AnyRecord>({})
  const scope = getCurrentScope()

  async function load() {
    problem.value = undefined
    try {
      const [found, record] = await Promise.all([
        loadFields(family.marking, own),
        id ? api.look(id).then(answer => answer.data) : undefined,
      ])
      fields.value = found
      scope?.run(() => insertFields(fields.value, family.form?.inserts, values, family.fields as AnyFields))
      for (const { name, value, props } of fields.value) {
        values[name] = value
        if (!declared[name]?.self) continue
        values[name] = user.userInfo?.id
        props.title = user.userInfo?.username
      }
      for (const name of Object.keys(lines)) values[name] = []
      if (record) take(record)
      for (const [name, value] of Object.entries(given.values ?? {})) values[name] = value ?? values[name]
      decodeFormValues(fields.value, values)
      scope?.run(() => {
        capAmounts = connectFields(fields.value, values, declared, {
          rules: family.rules,
          editing: Boolean(id),
        })
        followLines(lines, values)
      })
      ready.value = true
    } catch (failure) {
      console.error(failure)
      problem.value = (failure as { msg?: string }).msg ?? '加载失败'
    }
  }

  /** Puts the values of a stored record into the form. */
  function take(found: AnyRecord) {
    stored.value = found
    const record = arrived(family, found)
    for (const { name, props, _fc_drag_tag: kind } of fields.value) {
      const value = record[name]
      const key = nameKey(record, name)
      if (kind === 'CustomFileUpload') values[name] = filesOf(record, name)
      else if (kind === 'upload')
        values[name] = typeof value === 'string' ? JSON.parse(value || '[]') : (value ?? [])
      else if (value !== undefined) values[name] = value
      if (kind === 'CustomImageUpload') props.title = value ? [{ id: value, url: record[`${name}_url`] }] : []
      else if (key) props.title = record[key]
    }
    for (const name of Object.keys(lines)) values[name] = record[name] ?? []
  }

  const user = useUserStore()
  /** The texts of the fields that make the title, and who wrote it. */
  function title() {
    if (!family.form?.title) return {}
    const named = family.form.title.reduce((title, name) => {
      const field = fields.value.find(field => field.name === name)
      const text = field?.props.title || values[name] || ''
      return title ? `${title}_${text}` : `${text}`
    }, '')
    return { title: `${named}_${user.userInfo?.username ?? ''}` }
  }

  /** What the query fixes; an edited record knows it itself. */
  const body = () =>
    Object.fromEntries(
      Object.entries(given.body ?? {}).map(([name, value]) => [name, value ?? stored.value[name] ?? '']),
    )

  const fill = (fills: AnyField['fills'], record: AnyRecord) =>
    fillFields(fields.value, values, fills, record)

  const close = useClosing()
  async function save(approve_status: 0 | 1) {
    capAmounts()
    const record = {
      ...encodeFormValues(fields.value, values),
      ...body(),
      ...title(),
      ...(family.marking && { approve_status }),
      id,
    }
    await (id ? api.edit(record) : api.add(record))
    await close(undefined, given.back)
  }

  return {
    id,
    given,
    fields,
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

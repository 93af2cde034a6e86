import { isSame } from '@/forms/choices'
import { encodeFormValues } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import { useUserStore } from '@/store/user'
import type { AnyField, AnyFields } from '../fields'
import type { AnyRecord } from '../record'
import { filesOf, imagesOf, listKey } from '../shown/files'
import { namesRecords, tellNames } from '../shown/names'
import { nameKey, withoutAdded } from '../shown/texts'

/* What the fields of a form hold: values, and what the user reads of them: names, images, files. */

/** Writes into a field, and what the user reads of it. What the form doesn't hold, its server may not know. */
export function write(
  fields: FormFieldSetting[],
  values: Values,
  name: string,
  value: unknown,
  title: unknown = '',
) {
  const field = fields.find(field => field.name === name)
  if (!field && !(name in values)) return
  values[name] = value
  if (field) field.props.title = title
}

/** Starts the fields as declared. `record` is what they are about, and names who or what its ids refer to. */
export function startFields(
  fields: FormFieldSetting[],
  values: Values,
  declared: AnyFields,
  record: AnyRecord = {},
) {
  const { userInfo } = useUserStore()
  for (const { name, props } of fields) {
    const { self, value } = declared[name] ?? {}
    if (self) write(fields, values, name, userInfo?.id, userInfo?.username)
    else if (value !== undefined) {
      values[name] = typeof value === 'function' ? value(record) : value
      const key = nameKey(record, name)
      if (key) props.title = record[key]
    }
  }
}

/** Puts what a record holds into the fields. The others stay as they are. */
export function readRecord(fields: FormFieldSetting[], values: Values, record: AnyRecord) {
  const standard = withoutAdded(fields, record)
  for (const field of fields) {
    const { name, props, _fc_drag_tag: kind } = field
    const value = record[name]
    const key = nameKey(standard, name)
    if (kind === 'CustomFileUpload') {
      if (value || listKey(name) in standard) values[name] = filesOf(record, name)
    } else if (value !== undefined) {
      values[name] = value
      if (kind === 'CustomImageUpload') props.title = imagesOf(record, name)
    }
    field.value = values[name]
    if (kind === 'CustomImageUpload') continue
    if (key) props.title = standard[key]
    else if (namesRecords(kind))
      void tellNames(kind, value, names => {
        // Somebody else may have been chosen meanwhile.
        if (isSame(values[name], value)) props.title = names
      })
  }
}

/** Fills fields from another record, each with the name that it has there. */
export function fillFields(
  fields: FormFieldSetting[],
  values: Values,
  fills: Exclude<AnyField['fills'], (chosen: never) => unknown> = {},
  record: AnyRecord,
) {
  for (const [target, text] of Object.entries(fills)) {
    const key = typeof text === 'string' && nameKey(record, text)
    const value = typeof text === 'function' ? text(record) : record[String(text)]
    write(fields, values, target, value ?? '', key ? record[key] : '')
  }
}

/** The values, and beside them the names of who and what was chosen, as stored records have them. */
export const readNamed = (fields: readonly FormFieldSetting[], values: Values) =>
  new Proxy(values, {
    get: (all, key) =>
      all[String(key)] ?? fields.find(({ name }) => nameKey({ [key]: '' }, name))?.props.title,
  })

/** The values as the server stores them, with the names of who and what was chosen and the files behind the ids. */
export function withNames(fields: FormFieldSetting[], values: Values): Values {
  const beside = fields.flatMap(({ name, props, _fc_drag_tag: kind }) => {
    if (kind === 'CustomFileUpload') return [[listKey(name), values[name]]]
    if (kind === 'CustomImageUpload') return [[listKey(name), props.title]]
    const isChosen = props.pick || kind === 'userNameSelect' || kind === 'elTreeSelect'
    return isChosen ? [[nameKey(values, name) ?? `${name}_name`, props.title ?? '']] : []
  })
  return { ...encodeFormValues(fields, values), ...Object.fromEntries(beside) }
}

import { isSame } from '@/forms/choices'
import { encodeFormValues } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import { useUserStore } from '@/store/user'
import type { AnyField, AnyFields } from '../fields'
import type { AnyRecord } from '../record'
import { filesOf, imagesOf, listKey } from '../shown/files'
import { namesRecords, tellNames } from '../shown/names'
import { nameKey, withoutAdded } from '../shown/texts'

/* Read and write the fields of a form: their values, and the names, images and files that are shown for them. */

/** Sets a field and the text that is shown for it. Skips fields that the form lacks: the server may not know them. */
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

/** Sets the declared start values. They can depend on `record`, which also has the names for its ids. */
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

/** Fills the fields from a record. Fields that the record lacks stay as they are. */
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
        // Something else may have been chosen meanwhile.
        if (isSame(values[name], value)) props.title = names
      })
  }
}

/** Fills fields from another record, including the names for ids. */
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

/** The values with the names of chosen records and people (`project_name` for `project_id`), as in stored records. */
export const readNamed = (fields: readonly FormFieldSetting[], values: Values) =>
  new Proxy(values, {
    get: (all, key) =>
      all[String(key)] ?? fields.find(({ name }) => nameKey({ [key]: '' }, name))?.props.title,
  })

/** The values, encoded for the server, with the names of chosen records and people and the files behind their ids. */
export function withNames(fields: FormFieldSetting[], values: Values): Values {
  const beside = fields.flatMap(({ name, props, _fc_drag_tag: kind }) => {
    if (kind === 'CustomFileUpload') return [[listKey(name), values[name]]]
    if (kind === 'CustomImageUpload') return [[listKey(name), props.title]]
    const isChosen = props.pick || kind === 'userNameSelect' || kind === 'elTreeSelect'
    return isChosen ? [[nameKey(values, name) ?? `${name}_name`, props.title ?? '']] : []
  })
  return { ...encodeFormValues(fields, values), ...Object.fromEntries(beside) }
}

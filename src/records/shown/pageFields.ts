import { getFormSetting } from '@/api'
import { normalizeFormFields, readSettings } from '@/forms/pipeline'
import type { FormFieldSetting } from '@/forms/types'
import type { AnyField, AnyFields, AnyOwnFields, Inserts } from '../fields'
import type { AnyRecord, Text } from '../record'

/* The fields of a form or a detail page, without their values. */

/** Gives fields declared by the app the same shape as those of the server's settings. */
export const ownFields = (fields: AnyOwnFields): FormFieldSetting[] =>
  normalizeFormFields(
    Object.entries(fields).map(([name, field]) => ({
      id: name,
      name,
      title: field?.title,
      _fc_drag_tag: field?.kind ?? 'input',
      required: field?.required,
      value: '',
      props: { maxlength: field?.maxlength, placeholder: field?.placeholder, missing: field?.placeholder },
    })),
  )

/** Merges the field options of a page (`own`) with those for all pages of the record type. Those of the page win. */
export function declaredFields(own: object = {}, everywhere: AnyFields = {}): AnyFields {
  const merged: Record<string, AnyField | undefined> = { ...everywhere }
  for (const [name, field] of Object.entries(own)) merged[name] = { ...everywhere[name], ...field }
  return merged
}

/** The fields of a page: its own, or else those of the record type in the server's settings. */
export async function loadFields(
  marking: string | undefined,
  own?: AnyOwnFields | (() => Promise<FormFieldSetting[]>),
) {
  if (own) return typeof own === 'function' ? own() : ownFields(own)
  const { data } = await getFormSetting({ marking })
  return readSettings(data.custom_set ?? [])
}

/** Inserts rows after the nth existing one. If there are fewer, the new rows are appended in order. */
export function insertRows<R>(
  rows: R[],
  inserts: Inserts<AnyRecord> = {},
  rowOf: (title: string, text: Text<AnyRecord>) => R | [],
) {
  const count = rows.length
  for (const [after, inserted] of Object.entries(inserts).reverse())
    rows.splice(
      Math.min(Number(after), count),
      0,
      ...Object.entries(inserted).flatMap(([title, text]) => rowOf(title, text)),
    )
}

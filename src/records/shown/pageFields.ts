import { getFormSetting } from '@/api'
import { normalizeFormFields, readSettings } from '@/forms/pipeline'
import type { FormFieldSetting } from '@/forms/types'
import type { AnyField, AnyFields, AnyOwnFields, Inserts } from '../fields'
import type { AnyRecord, Text } from '../record'

/* The fields of a form or a detail page, before they hold anything. */

/** Fields that the client holds itself. */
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

/** All that is declared of the fields of a page. What it says itself is stronger than what holds wherever they appear. */
export function declaredFields(own: object = {}, everywhere: AnyFields = {}): AnyFields {
  const merged: Record<string, AnyField | undefined> = { ...everywhere }
  for (const [name, field] of Object.entries(own)) merged[name] = { ...everywhere[name], ...field }
  return merged
}

/** The server's fields of a record type, unless the page has its own. */
export async function loadFields(
  marking: string | undefined,
  own?: AnyOwnFields | (() => Promise<FormFieldSetting[]>),
) {
  if (own) return typeof own === 'function' ? own() : ownFields(own)
  const { data } = await getFormSetting({ marking })
  return readSettings(data.custom_set ?? [])
}

/** Puts further rows behind the nth of the others. With fewer, they stand at the end, in their order. */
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

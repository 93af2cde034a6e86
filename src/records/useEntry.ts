import { reactive, ref, useTemplateRef } from 'vue'
import { requestApi } from '@/api'
import type { Values } from '@/forms/types'
import { connectFields } from './connectFields'
import type { AnyRecord, Entry } from './family'
import { ownFields } from './fields'
import { readRecord, startFields, withNames } from './values'

/** Sends an entry about a record, with what the user has put into its fields. */
export const send = ({ url, body }: Entry<AnyRecord>, record: AnyRecord, values: object = {}) =>
  requestApi({ url, method: 'POST', data: { ...(body ? body(record) : { id: record.id }), ...values } })

/** The fields of an entry. They can start with what the record holds. Its form is called "form". */
export function useEntry(entry: Entry<AnyRecord>, record: AnyRecord, filled = false) {
  const declared = entry.fields ?? {}
  const fields = ref(ownFields(declared))
  const values: Values = reactive(Object.fromEntries(fields.value.map(({ name, value }) => [name, value])))
  if (filled) readRecord(fields.value, values, record)
  startFields(fields.value, values, declared, record)
  const capAmounts = connectFields(fields.value, values, declared)

  const form = useTemplateRef<{ validate(): Promise<unknown> }>('form')
  async function save() {
    await form.value?.validate()
    capAmounts()
    await send(entry, record, withNames(fields.value, values))
  }
  return { fields, values, capAmounts, save }
}

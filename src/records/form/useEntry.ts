import { reactive, ref, useTemplateRef } from 'vue'
import { requestApi } from '@/api'
import { encodeFormValues } from '@/forms/pipeline'
import { userKnows } from '@/forms/saving'
import type { Values } from '@/forms/types'
import type { Entry } from '../actions'
import type { AnyRecord, Filed } from '../record'
import { ownFields } from '../shown/pageFields'
import { connectFields } from './connectFields'
import { readRecord, startFields, withNames } from './values'

/** Sends an entry about a record, with the user's input and the version of the record that they have seen. */
export function send({ url, method, sends }: Entry<AnyRecord>, record: AnyRecord, entered: object = {}) {
  const { id, version }: Filed = record
  if (method) return requestApi({ url: `${url}/${id}`, method })
  const data: AnyRecord = sends ? sends(record, entered) : { id, ...entered }
  return requestApi({ url, method: 'POST', data: version && data.id === id ? { version, ...data } : data })
}

/** The fields of an entry, filled from `start`. The component needs a `FormComponent` with `ref="form"`. */
export function useEntry(entry: Entry<AnyRecord>, record: AnyRecord, start: AnyRecord = {}) {
  const declared = entry.fields ?? {}
  const fields = ref(ownFields(declared))
  const values: Values = reactive(Object.fromEntries(fields.value.map(({ name, value }) => [name, value])))
  readRecord(fields.value, values, start)
  startFields(fields.value, values, declared, record)
  const { capAmounts } = connectFields(fields.value, values, declared)

  const encoded = () => encodeFormValues(fields.value, values)
  const entered = () => withNames(fields.value, values)
  const form = useTemplateRef<{ validate(): Promise<unknown> }>('form')
  /** Pop-ups send the names of chosen records and people, too; pages pass `encoded` to send only the values. */
  async function save(sent = entered) {
    await form.value?.validate()
    if (capAmounts()) throw userKnows
    return send(entry, record, sent())
  }
  return { fields, values, capAmounts, entered, encoded, save }
}

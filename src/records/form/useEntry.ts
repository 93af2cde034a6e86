import { getCurrentScope, reactive, ref, useTemplateRef } from 'vue'
import { requestApi } from '@/api'
import { NoAnswer } from '@/api/request'
import { isSame } from '@/forms/choices'
import { encodeFormValues } from '@/forms/pipeline'
import { isOutdated, userKnows } from '@/forms/saving'
import type { Values } from '@/forms/types'
import type { Entry } from '../actions'
import type { AnyRecord } from '../record'
import { ownFields } from '../shown/pageFields'
import { connectFields } from './connectFields'
import { keepTyped, takeTyped } from './keptTyped'
import { readRecord, startFields, withNames } from './values'

/** Sends an entry about a record, with what the user has put into its fields. It counts for the version he has seen. */
export function send({ url, method, sends }: Entry<AnyRecord>, record: AnyRecord, entered: object = {}) {
  const { id, version } = record
  if (method) return requestApi({ url: `${url}/${id}`, method })
  const data: AnyRecord = sends ? sends(record, entered) : { id, ...entered }
  return requestApi({ url, method: 'POST', data: version && data.id === id ? { version, ...data } : data })
}

/** The fields of an entry. They can start with what a record holds. Its form is called "form". */
export function useEntry(entry: Entry<AnyRecord>, record: AnyRecord, start: AnyRecord = {}) {
  const declared = entry.fields ?? {}
  const fields = ref(ownFields(declared))
  const values: Values = reactive(Object.fromEntries(fields.value.map(({ name, value }) => [name, value])))
  readRecord(fields.value, values, start)
  startFields(fields.value, values, declared, record)
  const key = `${entry.url} ${record.id}`
  const kept = takeTyped(key)
  // When the record has changed since a call without an answer, that has worked, and isn't to be made again.
  const isDone = kept?.isUnanswered && !isSame(kept.version, record.version)
  const typed = isDone ? undefined : kept
  if (typed) readRecord(fields.value, values, typed.entered)
  const { capAmounts } = connectFields(fields.value, values, declared)

  const page = getCurrentScope()
  let isUnanswered = false
  const encoded = () => encodeFormValues(fields.value, values)
  const entered = () => withNames(fields.value, values)
  const form = useTemplateRef<{ validate(): Promise<unknown> }>('form')
  /** A page sends only what its fields hold, a pop-up also the names of who and what was chosen. */
  async function save(record: AnyRecord, sent = entered) {
    await form.value?.validate()
    if (capAmounts()) throw userKnows
    return send(entry, record, sent()).catch(failure => {
      isUnanswered ||= failure instanceof NoAnswer
      const { version } = record
      // Without a record nobody could tell whether a call without an answer has worked.
      const isKnown = record.id || !isUnanswered
      // The user may have left before the refusal came.
      if (isKnown && (isOutdated(failure) || !page?.active))
        keepTyped(key, { entered: entered(), start, isUnanswered, version })
      throw failure
    })
  }
  return { fields, values, typed, capAmounts, entered, encoded, save }
}

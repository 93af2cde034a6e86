import type { RecordType } from '@/records/recordTypePages'
import { loadFields } from '@/records/shown/pageFields'

/** The fields of a detail page. Hides `notice_object`, the people to notify, which only the form shows. */
export const withoutNotified = (marking: RecordType) => async () => {
  const fields = await loadFields(marking)
  for (const { name, props } of fields) if (name === 'notice_object') props.disabled = true
  return fields
}

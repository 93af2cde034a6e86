import type { RecordType } from '@/records/recordTypePages'
import { loadFields } from '@/records/shown/pageFields'

/** Fields of a page that doesn't show who was told of its record. The form asks for that. */
export const withoutNotified = (marking: RecordType) => async () => {
  const fields = await loadFields(marking)
  for (const { name, props } of fields) if (name === 'notice_object') props.disabled = true
  return fields
}

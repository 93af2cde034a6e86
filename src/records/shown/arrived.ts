import { rawOf, readDay } from '@/api/answers'
import { isAdded } from '@/forms/pipeline'
import type { FormFieldSetting } from '@/forms/types'
import type { AnyFamily } from '../family'
import type { AnyRecord } from '../record'

/**
 * A record that has been fetched, completed. The name of a field that a company has added says nothing about it. Some
 * servers leave out what is empty; its tables are there all the same.
 */
export function arrived(
  {
    computed = {},
    times = [],
    form,
    detail,
  }: Partial<Pick<AnyFamily, 'times' | 'form' | 'detail'>> & { computed?: AnyFamily['computed'] },
  record: AnyRecord,
  fields: readonly FormFieldSetting[] = [],
): AnyRecord {
  const complete = { ...record }
  const added = fields.filter(isAdded)
  const timed = [...times, ...fields.flatMap(field => (isTime(field) ? field.name : []))]
  const raw = added.length || timed.length ? rawOf(record) : {}
  for (const { name, _fc_drag_tag: kind } of added)
    if (name in raw) complete[name] = kind.startsWith('date') ? readDay(String(raw[name] ?? '')) : raw[name]
  for (const name of timed) if (complete[name]) complete[name] = raw[name]
  for (const name of Object.keys({ ...form?.lines, ...detail?.tables })) complete[name] ??= []
  for (const [name, compute] of Object.entries(computed)) complete[name] = compute?.(complete)
  return complete
}

/** At midnight, too. */
const isTime = ({ _fc_drag_tag: kind }: FormFieldSetting) => kind === 'dateTimePicker'

import { rawOf, readDay } from '@/api/answers'
import { isAdded } from '@/forms/pipeline'
import type { FormFieldSetting } from '@/forms/types'
import type { AnyFamily } from '../family'
import type { AnyRecord } from '../record'

/**
 * Adds what a fetched record lacks: the computed fields of its declaration, and tables that the server leaves out when
 * they are empty. Restores values that `parseAnswer` has wrongly converted: in fields that a company has added, whose
 * names mean nothing, and in times at midnight.
 */
export function completeRecord(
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

const isTime = ({ _fc_drag_tag: kind }: FormFieldSetting) => kind === 'dateTimePicker'

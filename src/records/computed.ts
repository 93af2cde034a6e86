import { toRaw, watch } from 'vue'
import { asItCame, readDay } from '@/api/answers'
import { isAdded } from '@/forms/pipeline'
import type { FormFieldSetting, Values } from '@/forms/types'
import type { AnyFamily, AnyRecord } from './family'

/* What the client works out of other values. */

/**
 * A record that has been fetched, completed. The name of a field that a company has added says nothing about it. Some
 * servers leave out what is empty; its tables are there all the same.
 */
export function arrived(
  {
    computed = {},
    form,
    detail,
  }: Partial<Pick<AnyFamily, 'form' | 'detail'>> & { computed?: AnyFamily['computed'] },
  record: AnyRecord,
  fields: readonly FormFieldSetting[] = [],
): AnyRecord {
  const complete = { ...record }
  const added = fields.filter(isAdded)
  const came = added.length ? asItCame(record) : {}
  for (const { name, _fc_drag_tag: kind } of added)
    if (name in came)
      complete[name] = kind.startsWith('date') ? readDay(String(came[name] ?? '')) : came[name]
  for (const name of Object.keys({ ...form?.lines, ...detail?.tables })) complete[name] ??= []
  for (const [name, compute] of Object.entries(computed)) complete[name] = compute?.(complete)
  return complete
}

/**
 * Keeps values up to date while the others are edited: each is worked out anew when another that it depends on changes.
 * Those that are `settled`, because the user can type over them or they have been read, wait for that; the rest is
 * worked out at once.
 */
export function followValues(
  computed: AnyFamily['computed'] = {},
  values: Values,
  settled: readonly string[],
) {
  for (const [name, compute] of Object.entries(computed)) {
    const others = new Proxy(values, {
      get: (all, field) => Reflect.get(field === name ? toRaw(all) : all, field),
    })
    watch(
      () => [compute?.(others)],
      ([result]) => {
        values[name] = result
      },
      { immediate: !settled.includes(name) },
    )
  }
}

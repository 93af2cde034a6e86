import { toRaw, watch } from 'vue'
import type { Values } from '@/forms/types'
import type { AnyFamily } from '../family'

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

import { toRaw, watch } from 'vue'
import { isSame } from '@/forms/choices'
import type { Values } from '@/forms/types'
import type { AnyFamily } from '../family'

/**
 * Keeps the computed values of a form up to date. Those in `kept` already have a stored or typed value, which stays
 * until a value that they depend on changes. Returns the computed values that the user hasn't overwritten.
 */
export function followValues(computed: AnyFamily['computed'] = {}, values: Values, kept: readonly string[]) {
  const found: Values = {}
  for (const [name, compute] of Object.entries(computed)) {
    // A value can depend on its own previous value. Read that without tracking it, to avoid an endless loop.
    const others = new Proxy(values, {
      get: (all, field) => Reflect.get(field === name ? toRaw(all) : all, field),
    })
    watch(
      () => [compute?.(others)],
      ([result], before) => {
        // If the user has typed the same value, it counts as typed.
        if (!before || !isSame(values[name], result)) found[name] = result
        values[name] = result
      },
      { immediate: !kept.includes(name) },
    )
    const forget = (value: unknown) => isSame(value, found[name]) || delete found[name]
    watch(() => values[name], forget, { flush: 'sync' })
  }
  return found
}

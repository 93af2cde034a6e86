import { toRaw, watch } from 'vue'
import { isSame } from '@/forms/choices'
import type { Values } from '@/forms/types'
import type { AnyFamily } from '../family'

/**
 * Works out the computed values of a form, and again when one that they depend on changes. Those in `kept` have a value
 * that was read or typed, and hold it until then. Gives what was worked out and has not been typed over since.
 */
export function followValues(computed: AnyFamily['computed'] = {}, values: Values, kept: readonly string[]) {
  const found: Values = {}
  for (const [name, compute] of Object.entries(computed)) {
    // A value can be worked out from what it was before. Its own change must not start that again.
    const others = new Proxy(values, {
      get: (all, field) => Reflect.get(field === name ? toRaw(all) : all, field),
    })
    watch(
      () => [compute?.(others)],
      ([result], before) => {
        // What was typed can agree with it.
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

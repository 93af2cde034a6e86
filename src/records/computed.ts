import { watch } from 'vue'
import type { Values } from '@/forms/types'
import type { AnyFamily, AnyRecord } from './family'

/* What the client works out of other values. */

/** A record as it came, completed. */
export function arrived({ computed = {} }: Pick<AnyFamily, 'computed'>, record: AnyRecord): AnyRecord {
  const complete = { ...record }
  for (const [name, compute] of Object.entries(computed)) complete[name] = compute?.(complete)
  return complete
}

/**
 * Keeps values up to date while the others are edited. What the user can type over is worked out anew only when what
 * it depends on changes.
 */
export function followValues(computed: AnyFamily['computed'] = {}, values: Values, typed: readonly string[]) {
  for (const [name, compute] of Object.entries(computed))
    watch(
      () => compute?.(values),
      result => {
        values[name] = result
      },
      { immediate: !typed.includes(name) },
    )
}

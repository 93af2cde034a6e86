import { watchEffect } from 'vue'
import type { Values } from '@/forms/types'
import { sum } from '@/utils/money'
import type { AnyLines, AnyRecord } from './family'

/** What was typed into the lines survives choosing more. */
export function withPicked({ key }: Pick<AnyLines, 'key'>, lines: AnyRecord[], picked: AnyRecord[]) {
  if (!key) return [...lines, ...picked]
  const known = new Set(lines.map(line => String(line[key])))
  return [...lines, ...picked.filter(line => !known.has(String(line[key])))]
}

/** Keeps the totals of a form those of its lines. */
export function followLines(declared: Readonly<Record<string, Pick<AnyLines, 'totals'>>>, values: Values) {
  for (const [name, { totals = {} }] of Object.entries(declared))
    for (const [total, from] of Object.entries(totals))
      watchEffect(() => {
        const lines: AnyRecord[] = values[name]
        values[total] =
          typeof from === 'function' ? from(lines) : sum(...lines.map(line => line[String(from)]))
      })
}

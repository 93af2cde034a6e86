import type { Choice } from './types'

/** Codes travel as numbers here and as texts there. */
export const isSame = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

export const textOf = ({ text, label }: Choice) => text ?? label ?? ''

const monthNames = [
  '一月',
  '二月',
  '三月',
  '四月',
  '五月',
  '六月',
  '七月',
  '八月',
  '九月',
  '十月',
  '十一月',
  '十二月',
]
export const months: readonly Choice[] = monthNames.map((text, index) => ({ text, value: index + 1 }))

/** Ten years back and ten ahead. */
export function years(): Choice[] {
  const first = new Date().getFullYear() - 10
  return Array.from({ length: 21 }, (_, index) => ({ text: `${first + index}年`, value: first + index }))
}

/** The way from the top of a tree to the entry with this value; empty without one. */
export function pathTo(tree: readonly Choice[], value: unknown): Choice[] {
  for (const entry of tree) {
    if (isSame(entry.value, value)) return [entry]
    const below = pathTo(entry.children ?? [], value)
    if (below.length) return [entry, ...below]
  }
  return []
}

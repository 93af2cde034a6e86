import type { Choice } from './types'

/** Codes travel as numbers here and as texts there. */
export const isSame = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

/** Whether a switch is on that keeps `active` then. */
export const isOn = (value: unknown, active: unknown) =>
  isSame(value, active) || (active === true && isSame(value, 1))

export const textOf = ({ text, label }: Choice) => text ?? label ?? ''

export const monthNames = [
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
const months = monthNames.map((text, index): Choice => ({ text, value: index + 1 }))

/* The choices that some kinds of fields bring along. They open near today. */

export const monthChoices = () => ({ options: months, near: new Date().getMonth() + 1 })
/** Ten years back, and ten ahead, and the one that is stored. */
export function yearChoices({ stored }: { stored?: unknown } = {}) {
  const near = new Date().getFullYear()
  const options = Array.from({ length: 21 }, (_, index): Choice => {
    const value = near - 10 + index
    return { text: `${value}年`, value }
  })
  const all = withHeld(options, stored, stored && `${stored}年`)
  return { options: all.sort((a, b) => Number(a.value) - Number(b.value)), near }
}

/** The options, with what a record holds though it is no longer offered. `name` is what users read of that. */
export function withHeld(options: readonly Choice[], held: unknown, name?: unknown): Choice[] {
  if (!options.length) return []
  const names = Array.isArray(held) ? String(name ?? '').split(',') : [name]
  const missing = [held].flat().flatMap((value, place) => {
    const isKnown = !value || value === '0' || pathTo(options, value).length > 0
    return isKnown ? [] : { value: value as Choice['value'], label: String(names[place] || value) }
  })
  return [...options, ...missing]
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

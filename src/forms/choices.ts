import type { Choice } from './types'

/** Compares ids or codes, which can be numbers in one place and texts in another. */
export const isSame = (a: unknown, b: unknown) => String(a ?? '') === String(b ?? '')

/** Whether a switch is on. `active` is its value when it is on; if that is `true`, 1 counts as well. */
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

/* The options of fields for a month or a year. Without a choice, their lists open at the current one (`near`). */

export const monthChoices = () => ({ options: months, near: new Date().getMonth() + 1 })
/** From ten years ago to ten years ahead, and the stored year. */
export function yearChoices({ stored }: { stored?: unknown } = {}) {
  const near = new Date().getFullYear()
  const options = Array.from({ length: 21 }, (_, index): Choice => {
    const value = near - 10 + index
    return { text: `${value}年`, value }
  })
  const all = withHeld(options, stored, stored && `${stored}年`)
  return { options: all.sort((a, b) => Number(a.value) - Number(b.value)), near }
}

/** The options, plus those that a record holds but that are no longer offered. `name` is the text of `held`. */
export function withHeld(options: readonly Choice[], held: unknown, name?: unknown): Choice[] {
  if (!options.length) return []
  const names = Array.isArray(held) ? String(name ?? '').split(',') : [name]
  const missing = [held].flat().flatMap((value, place) => {
    const isKnown = !value || value === '0' || pathTo(options, value).length > 0
    return isKnown ? [] : { value: value as Choice['value'], label: String(names[place] || value) }
  })
  return [...options, ...missing]
}

/** The path from the top of a tree to the entry with this value. Empty if there is none. */
export function pathTo(tree: readonly Choice[], value: unknown): Choice[] {
  for (const entry of tree) {
    if (isSame(entry.value, value)) return [entry]
    const below = pathTo(entry.children ?? [], value)
    if (below.length) return [entry, ...below]
  }
  return []
}

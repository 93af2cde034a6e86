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
const months: readonly Choice[] = monthNames.map((text, index) => ({ text, value: index + 1 }))

/** Some kinds of fields bring their choices: the months, or ten years back and ten ahead. They open near today. */
export function calendarChoices(kind: string) {
  const today = new Date()
  if (kind === 'dateMonth') return { options: months, near: today.getMonth() + 1 }
  if (kind !== 'dateYear') return undefined
  const year = today.getFullYear()
  const options = Array.from({ length: 21 }, (_, index): Choice => {
    const value = year - 10 + index
    return { text: `${value}年`, value }
  })
  return { options, near: year }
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

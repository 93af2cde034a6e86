import { watch } from 'vue'
import { isSame } from '@/forms/choices'
import { numberMistake } from '@/forms/numbers'
import type { Values } from '@/forms/types'
import { meaningOf } from '@/utils/meanings'
import { quantity, sum } from '@/utils/money'
import type { AnyOwnFields } from '../fields'
import type { AnyLines } from '../lines'
import type { AnyRecord } from '../record'
import { textOf } from '../shown/texts'
import { findLine } from './changes'

/** Adds picked lines. Existing ones stay as they are. */
export function withPicked({ key }: Pick<AnyLines, 'key'>, lines: AnyRecord[], picked: AnyRecord[]) {
  if (!key) return [...lines, ...picked]
  const present = new Set(lines.map(line => String(line[key])))
  return [...lines, ...picked.filter(line => !present.has(String(line[key])))]
}

/** Finds the first invalid number in the lines of a record. Values that are the same in `stored` are accepted. */
export function findMistake(
  declared: Readonly<Record<string, AnyLines>>,
  values: Values,
  stored: Values = {},
) {
  for (const [table, lines] of Object.entries(declared)) {
    const mistake = mistakeIn(lines, values[table], stored[table])
    if (mistake) return { table, ...mistake }
  }
  return undefined
}

/** The same for one table. Returns the message and the index of the line. */
export function mistakeIn(
  { title, columns, editor, live }: AnyLines,
  lines: readonly AnyRecord[],
  stored: readonly AnyRecord[] = [],
) {
  // Other editors don't write an invalid number into the line.
  if (!live) return undefined
  const [about = ''] = Object.values(columns)
  for (const [place, line] of lines.entries()) {
    const mistake = wrongNumber(editor?.fields, line, findLine(stored, line))
    const held = textOf(line, about)
    if (mistake) return { msg: `${title}第${place + 1}行${held ? `（${held}）` : ''}${mistake}`, place }
  }
  return undefined
}
function wrongNumber(fields: AnyOwnFields = {}, line: AnyRecord, stored: AnyRecord = {}) {
  for (const [name, field] of Object.entries(fields)) {
    if (field?.kind !== 'inputNumber' || isSame(line[name], stored[name])) continue
    const { title, signed = false } = field
    const mistake = numberMistake(title, line[name], {
      ...(meaningOf(name) === 'money' && { money: true }),
      signed,
    })
    if (mistake) return `${title}：${mistake}`
  }
  return undefined
}

/** Rounds yuan to cents, but not quantities. */
const sumOf = (field: string, lines: readonly AnyRecord[]) =>
  (meaningOf(field) === 'money' ? sum : quantity.sum)(...lines.map(line => line[field]))

/** Keeps the totals of lines up to date. Those in `kept` keep their value until the lines change. */
export function followLines(
  declared: Readonly<Record<string, Pick<AnyLines, 'totals'>>>,
  values: Values,
  kept: readonly string[] = [],
) {
  for (const [name, { totals = {} }] of Object.entries(declared))
    for (const [total, from] of Object.entries(totals))
      watch(
        () => {
          const lines: AnyRecord[] = values[name]
          return [typeof from === 'function' ? from(lines) : sumOf(String(from), lines)]
        },
        ([result]) => {
          values[total] = result
        },
        { immediate: !kept.includes(total) },
      )
}

import { watch } from 'vue'
import { numberMistake } from '@/forms/numbers'
import type { Values } from '@/forms/types'
import { meaningOf } from '@/utils/meanings'
import { sum } from '@/utils/money'
import type { AnyOwnFields } from '../fields'
import type { AnyLines } from '../lines'
import type { AnyRecord } from '../record'
import { textOf } from '../shown/texts'
import { startReading } from './reading'

/** What was typed into the lines survives choosing more. */
export function withPicked({ key }: Pick<AnyLines, 'key'>, lines: AnyRecord[], picked: AnyRecord[]) {
  if (!key) return [...lines, ...picked]
  const known = new Set(lines.map(line => String(line[key])))
  return [...lines, ...picked.filter(line => !known.has(String(line[key])))]
}

/** What was typed into the lines of a record and can't be understood, and in which table. */
export function findMistake(declared: Readonly<Record<string, AnyLines>>, values: Values) {
  for (const [table, lines] of Object.entries(declared)) {
    const mistake = mistakeIn(lines, values[table])
    if (mistake) return { table, ...mistake }
  }
  return undefined
}

/** The first mistake, with the place of its line. */
export function mistakeIn({ title, columns, editor, live }: AnyLines, lines: readonly AnyRecord[]) {
  // Any other editor stays open with a wrong number in it.
  if (!live) return undefined
  const [about = ''] = Object.values(columns)
  for (const [place, line] of lines.entries()) {
    const mistake = wrongNumber(editor?.fields, line)
    const held = textOf(line, about)
    if (mistake) return { msg: `${title}第${place + 1}行${held ? `（${held}）` : ''}${mistake}`, place }
  }
  return undefined
}
function wrongNumber(fields: AnyOwnFields = {}, line: AnyRecord) {
  for (const [name, field] of Object.entries(fields)) {
    if (field?.kind !== 'inputNumber') continue
    const { title, signed = false } = field
    const mistake = numberMistake(title, line[name], {
      ...(meaningOf(name) === 'money' && { money: true }),
      signed,
    })
    if (mistake) return `${title}：${mistake}`
  }
  return undefined
}

type Follower = Pick<AnyLines, 'totals' | 'follows' | 'key'>

/**
 * Keeps the totals of a form those of its lines, and what the lines tell of its fields up to date. Totals that are
 * `settled` wait for a change of the lines. Gives what waits for the rest before a save.
 */
export function followLines(
  declared: Readonly<Record<string, Follower>>,
  values: Values,
  settled: readonly string[] = [],
) {
  const reading = startReading()
  for (const [name, { totals = {}, follows, key = '' }] of Object.entries(declared)) {
    const followed = () => follows?.fields.map(field => String(values[field] || '')) ?? []
    watch(followed, (chosen, before) => {
      // Without the first, such as the project, there is nothing to read: the lines wait for the next one.
      const isOther = Boolean(chosen[0]) && String(chosen) !== String(before)
      if (!follows || !isOther || !values[name].length) return
      // Something else may have been chosen meanwhile.
      const isChosen = () => String(followed()) === String(chosen)
      void reading.start(name, async () => {
        const found = new Map((await follows.read(values)).map(told => [String(told[key]), told]))
        if (isChosen()) values[name] = tell(values[name], key, found)
      })
    })
    for (const [total, from] of Object.entries(totals))
      watch(
        () => {
          const lines: AnyRecord[] = values[name]
          return [typeof from === 'function' ? from(lines) : sum(...lines.map(line => line[String(from)]))]
        },
        ([result]) => {
          values[total] = result
        },
        { immediate: !settled.includes(total) },
      )
  }
  return reading.finish
}

const tell = (lines: AnyRecord[], key: string, found: ReadonlyMap<string, AnyRecord>) =>
  lines.flatMap(line => {
    const told = found.get(String(line[key]))
    return told ? { ...line, ...told } : []
  })

import { watch, watchEffect } from 'vue'
import { reasonOf } from '@/api'
import { isFilled } from '@/forms/pipeline'
import type { Values } from '@/forms/types'
import { toast } from '@/platform/messages'
import { sum } from '@/utils/money'
import type { AnyLines, AnyOwnFields, AnyRecord } from './family'

/** What was typed into the lines survives choosing more. */
export function withPicked({ key }: Pick<AnyLines, 'key'>, lines: AnyRecord[], picked: AnyRecord[]) {
  if (!key) return [...lines, ...picked]
  const known = new Set(lines.map(line => String(line[key])))
  return [...lines, ...picked.filter(line => !known.has(String(line[key])))]
}

const requiredOf = (fields: AnyOwnFields = {}) =>
  Object.entries(fields).flatMap(([name, field]) =>
    field?.required ? { name, title: field.title, isNumber: field.kind === 'inputNumber' } : [],
  )

/** A new line, ready to be filled in: a 0 that nobody has typed would count as an amount. */
export function withGaps({ editor }: Pick<AnyLines, 'editor'>, line: AnyRecord): AnyRecord {
  const gaps = requiredOf(editor?.fields).filter(({ name, isNumber }) => isNumber && Number(line[name]) === 0)
  return { ...line, ...Object.fromEntries(gaps.map(({ name }) => [name, ''])) }
}

/** What a record lacks of its lines before it can take effect. */
export function findMistake(declared: Readonly<Record<string, AnyLines>>, values: Values) {
  for (const [name, table] of Object.entries(declared)) {
    const mistake = mistakeIn(table, values[name])
    if (mistake) return mistake
  }
  return undefined
}

function mistakeIn({ title, optional, add, editor }: AnyLines, lines: readonly AnyRecord[]) {
  if (!lines.length) return add && !optional ? `请添加${title}` : undefined
  for (const [place, line] of lines.entries())
    for (const { name, title: field, isNumber } of requiredOf(editor?.fields)) {
      const where = `${title}第${place + 1}行`
      if (!isFilled(line[name])) return `${where}：请输入${field}`
      if (isNumber && !(Number(line[name]) >= 0)) return `${where}：${field}不能小于0`
    }
  return undefined
}

type Follower = Pick<AnyLines, 'totals' | 'follows' | 'key'>

/** Keeps the totals of a form those of its lines, and what the lines tell of its fields up to date. */
export function followLines(declared: Readonly<Record<string, Follower>>, values: Values) {
  for (const [name, { totals = {}, follows = {}, key = '' }] of Object.entries(declared)) {
    for (const [field, read] of Object.entries(follows))
      watch(
        () => values[field],
        async chosen => {
          if (!read || !values[name].length) return
          try {
            const found = new Map((await read(values)).map(told => [String(told[key]), told]))
            // Something else may have been chosen meanwhile.
            if (values[field] === chosen) values[name] = tell(values[name], key, found)
          } catch (failure) {
            toast(reasonOf(failure))
          }
        },
      )
    for (const [total, from] of Object.entries(totals))
      watchEffect(() => {
        const lines: AnyRecord[] = values[name]
        values[total] =
          typeof from === 'function' ? from(lines) : sum(...lines.map(line => line[String(from)]))
      })
  }
}

const tell = (lines: AnyRecord[], key: string, found: ReadonlyMap<string, AnyRecord>) =>
  lines.flatMap(line => {
    const told = found.get(String(line[key]))
    return told ? { ...line, ...told } : []
  })

import { watch, watchEffect } from 'vue'
import type { Values } from '@/forms/types'
import { toast } from '@/platform/messages'
import { sum } from '@/utils/money'
import type { AnyLines, AnyRecord } from './family'

/** What was typed into the lines survives choosing more. */
export function withPicked({ key }: Pick<AnyLines, 'key'>, lines: AnyRecord[], picked: AnyRecord[]) {
  if (!key) return [...lines, ...picked]
  const known = new Set(lines.map(line => String(line[key])))
  return [...lines, ...picked.filter(line => !known.has(String(line[key])))]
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
            toast((failure as { msg?: string }).msg ?? '加载失败')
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

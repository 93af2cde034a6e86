import { watch } from 'vue'
import { numberMistake } from '@/forms/numbers'
import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { Values } from '@/forms/types'
import { isMoney, sum } from '@/utils/money'
import type { Action } from './actions'
import type { AnyField, AnyOwnFields, Call, OwnFields } from './fields'
import { startReading } from './form/reading'
import type { AnyRecord, Key, Link, Rows } from './record'
import { textOf } from './shown/texts'

export interface Table<L> {
  title: string
  columns: Rows<L>
  /** What a tap on a row shows. */
  popup?: Rows<L>
  /** Default: the title of the table. */
  popupTitle?: string
}

/** Lines on the page of a record. */
export interface ShownTable<L, Page = unknown> extends Table<L> {
  /** What a tap on a row opens, in place of the popup. */
  opens?: (line: L) => Link | undefined
  actions?: readonly Action<L, Page>[]
}

/** Lines that belong to a record and are edited with it. */
export interface Lines<T, L> extends Table<L> {
  /** Its title has no star. */
  optional?: true
  /** Where lines come from. Default: they are those that the record has, and stay. */
  add?: readonly Adder<T, L>[]
  /** Each row has a button that removes it, beside that of the editor. */
  removes?: true
  /** Names what was picked: the same again is skipped. Default: it gets a further line. */
  key?: Key<L>
  /**
   * What lines tell of fields of the record, as the stock of its project, is read anew when something else is chosen for
   * one of them. It is written into the lines with the same `key`; lines for which nothing comes go.
   */
  follows?: { fields: readonly Key<T>[]; read: (values: T) => Promise<readonly Partial<L>[]> }
  /** The editor works on the line itself. Default: on a copy, which 确认 writes back. */
  live?: true
  /** Default: the lines are only shown. */
  editor?: {
    /** Default: the title of what a tap on a row shows. */
    title?: string
    /** Read-only rows below the first field, which the user can unfold. */
    more?: Rows<L>
    /** What unfolds them. Default: 查看详细信息 */
    unfold?: string
    /** 确认 asks for what is required. Default: its stars are marks. */
    checks?: true
    fields: OwnFields<L>
  }
  /** Set on every line that changes. */
  computed?: { readonly [F in Key<L>]?: (line: L) => unknown }
  /**
   * Fields of the record that hold the sum of a field of the lines, with two decimals, or what a function gives. A stored
   * one stays as it is until the lines change.
   */
  totals?: { readonly [F in Key<T>]?: Key<L> | ((lines: L[]) => unknown) }
}
type Adder<T, L> = { text: string; when?: (values: T) => boolean } & (
  | {
      from?: never
      /** Another page may have to give it first. */
      row: () => L | Promise<L>
      /** The line is edited at once, and added by 确认. Default: it is added as it is, to be tapped later. */
      opens?: true
    }
  | {
      [P in PickerName]: Call<T, P, Pickers[P]['query']> & {
        /** One line for each that was picked, or several. */
        row: (picked: Pickers[P]['record'], values: T) => L | readonly L[]
      }
    }[PickerName]
)
export type Line<Rows> = Rows extends readonly (infer L)[] ? L : never

/** Lines of whatever record, as the kit reads them. */
export interface AnyLines extends Omit<Lines<AnyRecord, AnyRecord>, 'add' | 'editor'> {
  add?: readonly AnySource[]
  editor?: Omit<NonNullable<Lines<AnyRecord, AnyRecord>['editor']>, 'fields'> & { fields: AnyOwnFields }
}
/** Where lines come from: a picker, or an empty line to fill in. */
export interface AnySource extends Pick<AnyField, 'query' | 'needs'> {
  text: string
  when?: (values: AnyRecord) => boolean
  from?: PickerName
  row: (picked?: AnyRecord, values?: AnyRecord) => AnyRecord | readonly AnyRecord[]
  opens?: true
}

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
    const mistake = numberMistake(title, line[name], { ...(isMoney(name) && { money: true }), signed })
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
      // Where a choice was only taken back, the lines wait for the next one.
      const isOther = chosen.some((id, place) => id && id !== before[place])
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

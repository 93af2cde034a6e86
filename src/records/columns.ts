import { openPage, type QueryInput } from '@/platform/pages'
import { type Amount, exact, sum } from '@/utils/money'
import type { Route } from '@/utils/pageTable'
import type { AnyFields, AnyRecord, Id, Text } from './family'
import { openRecordDetail, type RecordType } from './recordTypePages'
import { isEmpty, textOf } from './texts'

/** Where a tap leads: to a record, by its type and id, or to a page with its query. */
export type Link = readonly [RecordType, Id | null | undefined] | readonly [Route, QueryInput]

/** A column of a table: a text, an amount in yuan, or another quantity. What is counted can be added up. */
export type Column<T> =
  | Text<T>
  | (({ text: Text<T> } | { money: Text<T> } | { count: Text<T> }) & { opens?: (row: T) => Link | undefined })
export type Columns<T> = { readonly [label: string]: Column<T> }

/** A column as the table draws it. */
export interface Cells {
  label: string
  text: Text<AnyRecord>
  opens?: ((row: AnyRecord) => Link | undefined) | undefined
  /** Adds amounts up, and writes them as the column does. */
  sum?: (...amounts: Amount[]) => string
}

export const readColumns = (columns: Columns<AnyRecord>): Cells[] =>
  Object.entries(columns).map(([label, column]) => {
    if (typeof column !== 'object') return { label, text: column }
    const { opens } = column
    if ('text' in column) return { label, text: column.text, opens }
    if ('money' in column) return { label, text: column.money, opens, sum }
    return { label, text: column.count, opens, sum: exact.sum }
  })

/** What the user reads in a cell. */
export function cellText({ text, sum }: Cells, row: AnyRecord, fields?: AnyFields) {
  const value = textOf(row, text, fields)
  if (isEmpty(value) || value === false) return ''
  return sum ? sum(value as Amount) : String(value)
}

/** The row below all others. */
export const sumsOf = (cells: Cells[], rows: readonly AnyRecord[], named: string | true): AnyRecord => ({
  index: '',
  ...Object.fromEntries(
    cells.map(cell => {
      const { label, sum } = cell
      const text = label === named ? '合计' : ''
      return [label, sum ? sum(...rows.map(row => cellText(cell, row))) : text]
    }),
  ),
})

const isRoute = (link: Link): link is readonly [Route, QueryInput] => link[0].includes('/')
/** Without an id there is nothing to open. */
export const leads = (link: Link | undefined) => Boolean(link?.[1]) && link?.[1] !== '0'
export function follow(link: Link) {
  if (isRoute(link)) openPage(...link)
  else openRecordDetail(...link)
}

import { meaningOf } from '@/utils/meanings'
import { type Amount, exact, quantity, sum } from '@/utils/money'
import type { Columns } from '../defineReport'
import type { AnyFields } from '../fields'
import type { AnyRecord, Link, Text } from '../record'
import { isEmpty, textOf } from './texts'

/** A column as the table draws it. */
interface Cells {
  label: string
  starred: boolean
  text: Text<AnyRecord>
  opens?: ((row: AnyRecord) => Link | undefined) | undefined
  /** Adds amounts up, and formats the result like the cells of the column. */
  sum?: (...amounts: Amount[]) => string
}

/** A label that ends with "*" gives its column a star. */
export const readLabel = (label: string) => ({
  label: label.replace(/\*$/, ''),
  starred: label.endsWith('*'),
})

export const readColumns = (columns: Columns<AnyRecord>): Cells[] =>
  Object.entries(columns).map(([name, column]) => {
    const label = readLabel(name)
    if (typeof column !== 'object') return { ...label, text: column }
    const { opens } = column
    if ('text' in column) return { ...label, text: column.text, opens }
    if ('money' in column) return { ...label, text: column.money, opens, sum }
    if ('price' in column) return { ...label, text: column.price, opens, sum: quantity.sum }
    return { ...label, text: column.count, opens, sum: exact.sum }
  })

/** Whether a column holds numbers, which are aligned right. For plain fields, the name of the field decides. */
export const isFigure = ({ text, sum }: Cells) =>
  Boolean(sum) || (typeof text === 'string' && ['money', 'price', 'count'].includes(meaningOf(text) ?? ''))

export function cellText({ text, sum }: Cells, row: AnyRecord, fields?: AnyFields) {
  const value = textOf(row, text, fields)
  if (isEmpty(value) || value === false) return ''
  return sum ? sum(value as Amount) : String(value)
}

/** The row of sums at the end of a table. The column with the label `named` says 合计 in it. */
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

import { h } from 'vue'
import type { Declared } from './defineRecord'
import type { OwnFields } from './fields'
import type { AnyRecord, Link, Text } from './record'

/**
 * A column of a table: a text, or an object that names its kind. `money` is in yuan, `price` is per unit and can have
 * fractions of a cent, and `count` is any other quantity. All but texts can be summed.
 */
type Column<T> =
  | Text<T>
  | (({ text: Text<T> } | { money: Text<T> } | { price: Text<T> } | { count: Text<T> }) & {
      opens?: (row: T) => Link | undefined
    })
export type Columns<T> = { readonly [label: string]: Column<T> }

/** A table of figures computed by the server, with a search. */
interface Report<T> {
  /** The call that returns the rows, as a list or as the `list` of an object. */
  url: string
  /** Sent along with the search. */
  body?: object
  search?: OwnFields<AnyRecord>
  columns: Columns<T>
  /** Adds a row of sums. Give the label of a column to show 合计 there. */
  total?: string | true
  /** Ten rows at a time, with a pager. Default: all rows. */
  paged?: true
}
export type AnyReport = Report<AnyRecord>

export interface ReportPage<T> extends Report<T> {
  title: string
}
export interface DeclaredReport extends Declared {
  report: AnyReport
}

/** Declares a report as the `index` page of its folder. The query of the page fills the search. */
export const defineReport = <T = AnyRecord>(declared: ReportPage<NoInfer<T>>): DeclaredReport => {
  const report: ReportPage<AnyRecord> = declared
  return {
    report,
    names: ['index'],
    async page() {
      const { default: View } = await import('./list/ReportPage.vue')
      return () => h(View, { report })
    },
  }
}

import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { Action } from './actions'
import type { AnyField, AnyOwnFields, Call, OwnFields } from './fields'
import type { AnyRecord, Key, Link, Rows } from './record'

export interface Table<L> {
  title: string
  /** Its title has no star. */
  optional?: true
  /** A label that ends with "*" has a star. */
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
  /** Where lines come from. Default: they are those that the record has, and stay. */
  add?: readonly Adder<T, L>[]
  /** Each row has a button that removes it, beside that of the editor. */
  removes?: true
  /** Names what was picked: the same again is skipped. Default: it gets a further line. */
  key?: Key<L>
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
    /** 删除 takes the line away without a question. */
    removes?: 'at once'
    fields: OwnFields<L>
  }
  /** What is saved of a line. Default: all of it. */
  sends?: (line: L) => object
  /** Set on every line that changes. */
  computed?: { readonly [F in Key<L>]?: (line: L) => unknown }
  /**
   * Fields of the record that hold the sum of a field of the lines, yuan in cents and quantities exact, or what a function
   * gives. A stored one stays as it is until the lines change.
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

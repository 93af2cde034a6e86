import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { Action } from './actions'
import type { AnyField, AnyOwnFields, Call, OwnFields } from './fields'
import type { AnyRecord, Key, Link, Rows } from './record'

export interface Table<L> {
  title: string
  /** Its title has no star. */
  optional?: true
  /** A label that ends with "*" gives its column a star. */
  columns: Rows<L>
  /** The fields that a tap on a row shows in a pop-up. */
  popup?: Rows<L>
  /** Default: the title of the table. */
  popupTitle?: string
}

/** A table of lines on a detail page. */
export interface ShownTable<L, Page = unknown> extends Table<L> {
  /** What a tap on a row opens instead of the popup. */
  opens?: (line: L) => Link | undefined
  actions?: readonly Action<L, Page>[]
}

/** Lines that belong to a record and are edited with it. */
export interface Lines<T, L> extends Table<L> {
  /** The buttons that add lines. Default: none, and the editor can't remove lines either. */
  add?: readonly Adder<T, L>[]
  /** Each row has a button that removes it, in addition to the one in the editor. */
  removes?: true
  /** The field that identifies a picked record, so that none is added twice. Default: duplicates are allowed. */
  key?: Key<L>
  /** The editor changes the line directly. Default: a copy, which 确认 writes back. */
  live?: true
  /** Default: the lines are only shown. */
  editor?: {
    /** Default: `popupTitle`, else the title of the table. */
    title?: string
    /** Read-only rows that the user can unfold below the first field. */
    more?: Rows<L>
    /** The button that unfolds them. Default: 查看详细信息 */
    unfold?: string
    /** 确认 insists on required fields. Default: their stars are only marks. */
    checks?: true
    /** 删除 removes the line without asking. */
    removes?: 'at once'
    fields: OwnFields<L>
  }
  /** The line as it is saved. Default: unchanged. */
  sends?: (line: L) => object
  /** Computed fields of a line. Only its editor updates them, when a value that they use changes. */
  computed?: { readonly [F in Key<L>]?: (line: L) => unknown }
  /**
   * Fields of the record with a total of the lines: the sum of one of their fields (yuan rounded to cents, quantities
   * exact), or the result of a function. A stored total stays as it is until the lines change.
   */
  totals?: { readonly [F in Key<T>]?: Key<L> | ((lines: L[]) => unknown) }
}
type Adder<T, L> = { text: string; when?: (values: T) => boolean } & (
  | {
      from?: never
      /** The new line. It can come from another page, such as the one that reads a photographed invoice. */
      row: () => L | Promise<L>
      /** Opens the editor, and 确认 adds the line. Default: the line is added as it is, and the user taps it to edit. */
      opens?: true
    }
  | {
      [P in PickerName]: Call<T, P, Pickers[P]['query']> & {
        /** One or several lines for each picked record. */
        row: (picked: Pickers[P]['record'], values: T) => L | readonly L[]
      }
    }[PickerName]
)
export type Line<Rows> = Rows extends readonly (infer L)[] ? L : never

/** Lines of any record type, as the kit reads them. */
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

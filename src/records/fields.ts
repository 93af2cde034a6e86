import type { KindName } from '@/forms/fieldKinds'
import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { Choice, FormFieldSetting, Id } from '@/forms/types'
import type { Amount, AnyRecord, Key, Query, Rows, Text } from './record'
import type { RecordType } from './recordTypePages'

export type Options = readonly (Choice & { readonly color?: string })[]

/** What the server's settings don't say about a field. It applies to searches, cards, forms and detail pages. */
export type Field<T> = {
  /** The kind of control in a form. Default: that of the server's settings, else a text input. */
  kind?: Kind
  /** Start value. In the fields of an action, a function gets the record. */
  value?: Id | ((record: T) => unknown)
  /** Starts with the signed-in user. */
  self?: true
  /** The labels of its codes. If they are a list, a form also offers further codes from the server's settings. */
  options?: Options | (() => Promise<Options>)
  /**
   * Fields to empty when something else is chosen here. If they include lines, the user is asked first. Fields that
   * have this one in `needs` are emptied anyway, and so are the read-only and hidden fields that an emptied field has
   * filled, unless its `fills` is a function.
   */
  clears?: readonly Key<T>[]
  /** The largest allowed amount: a field that holds it, or a function of the values. */
  max?: Key<T> | ((values: T) => Amount | null | undefined)
  /** Allows numbers below 0. `rarely`: phones still show their digit keyboard, though on some it has no minus. */
  signed?: true | 'rarely'
  /** The choice can be changed, but not cleared. */
  kept?: true
  /** Read-only: always, or only when an existing record is edited. */
  fixed?: true | 'edit'
  /** The text to show for the value. Default: the name that the server sends with the id. */
  shows?: Text<T>
  /** Type of the record that a tap on the value opens. Default: the type that the picker lists. */
  opens?: RecordType
  /**
   * Names under which a search sends the ends of a date range, and optionally the whole range. `[]`: sent as entered.
   * Default: start_time and end_time for `time` or `createtime`, if no range in the search has names.
   */
  range?: readonly [] | readonly [from: string, to: string, whole?: string]
  /** Sends the ends as days, even if they are empty. Default: the first and the last second of the range. */
  days?: true
  /**
   * Shown while the field is empty. Default: 请输入 or 请选择 with the title. If the app declares the field, it is also the
   * message for a missing value.
   */
  placeholder?: string
  /** The colour of the text on a card, and in the pop-up of a line. */
  color?: (record: T) => string | undefined
} & (Choose<T> | { from?: never })
export type Fields<T> = { readonly [F in Key<T>]?: Field<T> }

/** A field declared by the app, not by the server. */
export type OwnField<T> = Field<T> & {
  title: string
  required?: true
  /** The maximum length of the text. */
  maxlength?: number
}
export type OwnFields<T> = { readonly [F in Key<T>]?: OwnField<T> }
/** The fields of a page: declared by the app, or a function that extends the server's settings. */
export type PageFields<T> = OwnFields<T> | (() => Promise<FormFieldSetting[]>)
type Kind =
  | KindName
  | 'userNameSelect'
  /** Only in searches: the page draws the field in a slot. */
  | 'slot'

/** The field refers to a record or a dictionary entry, chosen in a picker. */
type Choose<T> =
  | { [P in PickerName]: Chosen<T, P, Pickers[P]['query'], Pickers[P]['record']> }[PickerName]
  /** `searched` is true in searches, where the values that decide on the picker can be missing. */
  | Chosen<T, (values: T, searched?: boolean) => PickerName | undefined, Query, Query>
interface Chosen<T, From, Q, R> extends Call<T, From, Q> {
  /**
   * Other fields that the choice fills, each from a field of the chosen record; or a function that returns their values
   * with the names for ids. It can fetch them: if it returns a list, each part is filled in as soon as it arrives.
   */
  fills?: { readonly [F in Key<T>]?: Text<R> } | ((chosen: R, values: T) => Filled<T> | readonly Filled<T>[])
}
type Filled<T> = Partial<T> | Promise<Partial<T>>
export interface Call<T, From, Q> {
  from: From
  /** Narrows the choice in a form. A search offers all records. */
  query?: (values: T) => Partial<Q>
  /** Fields to fill in first, each with the message if it is empty. When one changes, the choice is cleared. */
  needs?: { readonly [F in Key<T>]?: string }
}

/** Read-only fields to insert after the nth field of the form. */
export type Inserts<T> = { readonly [after: number]: Rows<T> }

/** A field of any record type, as the kit reads it. */
export interface AnyField extends Omit<Field<AnyRecord>, 'from'> {
  from?: PickerName | ((values: AnyRecord, searched?: boolean) => PickerName | undefined)
  query?: (values: AnyRecord) => object
  needs?: Named<string>
  fills?: Named<Text<AnyRecord>> | ((chosen: AnyRecord, values: AnyRecord) => AnyRecord)
}
export type AnyOwnField = AnyField & Pick<OwnField<AnyRecord>, 'title' | 'required' | 'maxlength'>
export type AnyFields = Named<AnyField>
export type AnyOwnFields = Named<AnyOwnField>
type Named<V> = { readonly [name: string]: V | undefined }

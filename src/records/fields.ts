import type { KindName } from '@/forms/fieldKinds'
import type { PickerName, Pickers } from '@/forms/pickerTable'
import type { Choice, FormFieldSetting, Id } from '@/forms/types'
import type { Amount, AnyRecord, Key, Query, Rows, Text } from './record'
import type { RecordType } from './recordTypePages'

export type Options = readonly (Choice & { readonly color?: string })[]

/** What the server's settings don't say about a field, wherever it appears: search, card, form, detail page. */
export type Field<T> = {
  /** How a form draws it. Default: as the server's settings say, else as a text. */
  kind?: Kind
  /** What the field starts with. A function gets the record that an action is about. */
  value?: Id | ((record: T) => unknown)
  /** It starts with the signed-in user. */
  self?: true
  /** What its codes mean. A form offers those of the server's settings, too. */
  options?: Options | (() => Promise<Options>)
  /**
   * What would name a record of the earlier choice: emptied when something else is chosen here; of typed lines the user is
   * asked first. What needs this field goes by itself, as does what these have filled into read-only and hidden fields.
   */
  clears?: readonly Key<T>[]
  /** The largest allowed amount: the field that holds it, or a function of the values. */
  max?: Key<T> | ((values: T) => Amount | null | undefined)
  /** The number can be below 0. Where that is rare, phones offer their digits, though some have no minus there. */
  signed?: true | 'rarely'
  /** What was chosen can be changed, but not taken back. */
  kept?: true
  /** Not to be changed by the user: always, or when editing. */
  fixed?: true | 'edit'
  /** What the user reads. Default: the name that the server sends beside the id. */
  shows?: Text<T>
  /** A tap on the shown value opens the record of this type that it names. Default: the type that the picker lists. */
  opens?: RecordType
  /**
   * What the ends of its range are called in a search, and the range itself if it goes along. Without names it is sent as
   * it was entered. Default: start_time and end_time for `time` or `createtime`, where no other range has names.
   */
  range?: readonly [] | readonly [from: string, to: string, whole?: string]
  /** The ends are sent as days, and also when they are empty. Default: as the first and the last second of the range. */
  days?: true
  /**
   * What stands in it while it is empty. Default: 请输入 or 请选择 with the title. A field of the page's own says it also
   * when it has to be filled.
   */
  placeholder?: string
  /** The colour of the text on a card. */
  color?: (record: T) => string | undefined
} & (Choose<T> | { from?: never })
export type Fields<T> = { readonly [F in Key<T>]?: Field<T> }

/** A field that the client holds itself. */
export type OwnField<T> = Field<T> & {
  title: string
  required?: true
  /** The longest text that can be typed. */
  maxlength?: number
}
export type OwnFields<T> = { readonly [F in Key<T>]?: OwnField<T> }
/** The fields of a page: held by the client, or completed from the server's settings by a function. */
export type PageFields<T> = OwnFields<T> | (() => Promise<FormFieldSetting[]>)
type Kind =
  | KindName
  | 'userNameSelect'
  /** Only in a search: the page draws it in a slot. */
  | 'slot'

/** The field refers to a record or a dictionary entry, which a picker gives. */
type Choose<T> =
  | { [P in PickerName]: Chosen<T, P, Pickers[P]['query'], Pickers[P]['record']> }[PickerName]
  /** A search need not name what the choice depends on. */
  | Chosen<T, (values: T, searched?: boolean) => PickerName | undefined, Query, Query>
interface Chosen<T, From, Q, R> extends Call<T, From, Q> {
  /**
   * Other fields that the choice fills, each from a field of the chosen record; or a function that gives their values
   * with the names beside the ids, and may have to ask the server for them. Of a list, each is filled in when it comes.
   */
  fills?: { readonly [F in Key<T>]?: Text<R> } | ((chosen: R, values: T) => Filled<T> | readonly Filled<T>[])
}
type Filled<T> = Partial<T> | Promise<Partial<T>>
export interface Call<T, From, Q> {
  from: From
  /** Narrows the choice in a form; a search offers all. */
  query?: (values: T) => Partial<Q>
  /** Fields to fill first, each with what the user is told otherwise. When one of them changes, the choice goes. */
  needs?: { readonly [F in Key<T>]?: string }
}

/** Read-only fields behind the nth of the form's. */
export type Inserts<T> = { readonly [after: number]: Rows<T> }

/** A field of whatever record, as the kit reads it. */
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

import type { Component } from 'vue'
import type { CallNames } from '@/api/records'
import type { Pickers } from '@/forms/pickers'
import type { Attachment, Choice, FormFieldSetting, Id } from '@/forms/types'
import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { Link } from './links'
import type { RecordType } from './recordTypePages'

export type { Attachment, Id }
export type Amount = number | string

/** What every record carries. */
export interface Filed {
  id: Id
  approve_status: number
  /** Rises with every change, if the server counts them. */
  version?: number
  btn?: Partial<
    Record<
      'is_edit' | 'is_del' | 'is_recall' | 'is_approve' | 'is_back' | 'is_pay' | 'is_update',
      boolean | number
    >
  >
  firm_id: Id
  firm_name: string
  department_name: string
  creator_name: string
  createtime: string
  attachment_list: Attachment[]
}

export type Options = readonly (Choice & { readonly color?: string })[]
export type Query = Readonly<Record<string, unknown>>
/** A Vue file, loaded when first shown. It gets the record, and `reload` to fetch it again. */
export type Part = () => Promise<{ default: Component }>

export type Key<T> = keyof T & string
/** A field, shown as the user reads it (label, name of what it refers to), or a function of the record. */
export type Text<T> = Key<T> | ((record: T) => unknown)
/** Label to text: one line of a card, the columns of a table, read-only fields. A function leaves a line out with undefined. */
export type Rows<T> = { readonly [label: string]: Text<T> }

/** What the server's settings don't say about a field, wherever it appears: search, card, form, detail page. */
export type Field<T> = {
  /** How a form draws it. Default: as the server's settings say, else as a text. */
  kind?: Kind
  /** What the field starts with. A function gets the record that an action is about. */
  value?: Id | ((record: T) => unknown)
  /** It starts with the signed-in user. */
  self?: true
  options?: Options | (() => Promise<Options>)
  /** Emptied when the user changes this field. */
  clears?: readonly Key<T>[]
  /** The largest allowed amount: the field that holds it, or a function of the values. */
  max?: Key<T> | ((values: T) => Amount | null | undefined)
  /** Not to be changed by the user: always, or when editing. */
  fixed?: true | 'edit'
  /** What the user reads. Default: the name that the server sends beside the id. */
  shows?: Text<T>
  /** A tap on the shown value opens the record of this type that it names. Default: the type that the picker lists. */
  opens?: RecordType
  /**
   * What the ends of its range are called in a search. Default: start_time, end_time; for further ranges the name of the
   * field with _start and _end.
   */
  range?: readonly [from: string, to: string]
  /** The ends are sent as days. Default: as the first and the last second of the range. */
  days?: true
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
  /** What stands in it while it is empty. Default: 请输入 or 请选择 with the title. */
  placeholder?: string
}
export type OwnFields<T> = { readonly [F in Key<T>]?: OwnField<T> }
/** The fields of a page: held by the client, or completed from the server's settings by a function. */
type PageFields<T> = OwnFields<T> | (() => Promise<FormFieldSetting[]>)
export type Kind =
  | 'input'
  | 'password'
  | 'textarea'
  | 'inputNumber'
  | 'disabledInput'
  | 'radio'
  | 'checkbox'
  | 'select'
  | 'switch'
  | 'dateTimePicker'
  | 'datePicker'
  | 'dateYear'
  | 'dateMonth'
  | 'dateRange'
  | 'elTreeSelect'
  | 'fcEditor'
  | 'userNameSelect'
  | 'location'
  | 'CustomImageUpload'
  | 'CustomFileUpload'
  /** Only in a search: the page draws it in a slot. */
  | 'slot'

type Picker = keyof Pickers
/** The field refers to a record or a dictionary entry, which a picker gives. */
type Choose<T> =
  | { [P in Picker]: Chosen<T, P, Pickers[P]['query'], Pickers[P]['record']> }[Picker]
  | Chosen<T, (values: T) => Picker | undefined, Query, Query>
interface Chosen<T, From, Q, R> extends Call<T, From, Q> {
  /**
   * Other fields that the choice fills, each from a field of the chosen record; or a function that gives their values
   * with the names beside the ids, and may have to ask the server for them.
   */
  fills?: { readonly [F in Key<T>]?: Text<R> } | ((chosen: R, values: T) => Partial<T> | Promise<Partial<T>>)
}
interface Call<T, From, Q> {
  from: From
  /** Narrows the choice in a form; a search offers all. */
  query?: (values: T) => Partial<Q>
  /** Fields to fill first, each with what the user is told otherwise. When one of them changes, the choice goes. */
  needs?: { readonly [F in Key<T>]?: string }
}

/** What stands beside the title of a card. */
type Mark = readonly [text: string, color: string]
export interface Badge<T> {
  field: Key<T>
  styles: { readonly [value: string]: Mark }
}

export interface Card<T> {
  title?: Text<T>
  /** By the code of a field, or a function of the record. */
  badge?: Badge<T> | ((record: T) => Mark)
  tags?: readonly Text<T>[]
  rows: readonly Rows<T>[]
}

/**
 * What the user can do with a record: a swipe action of its row, or a button of its page. The lines of a page have such
 * actions, too; `Page` is the record to which they belong.
 */
export type Action<T, Page = unknown> = {
  text: string
  color?: string
  /** The right that it takes. */
  right?: string
  when?: (record: T) => boolean
} & (
  | {
      opens: Route
      /** Default: the record's `id`. */
      query?: (record: T, page: Page) => QueryInput
    }
  /** The fields of a line start with what it holds. */
  | { asks: Entry<T> }
)

/** A few fields about a record, sent to an endpoint of their own. Without fields it is a question. */
export interface Entry<T> {
  url: string
  /** GET: the record's id ends the path, and nothing else is sent. */
  method?: 'GET'
  /** Default: the text of the action. */
  title?: string
  fields?: OwnFields<T>
  /** What the buttons of its fields say. Default: 确认 and 取消 in a pop-up, 提交 on a page. */
  buttons?: readonly [send: string, leave?: string]
  /** What is sent. Default: the record's `id` with what was entered. */
  sends?: (record: T, entered: AnyRecord) => object
  /** What the user is told. Default: the words of the server, or on a page 操作成功！ */
  done?: string
  /**
   * What was entered in the pop-up is there when it opens again, for another record, too. Fields with a `value` start
   * with that all the same.
   */
  keeps?: true
}

interface Titles {
  /** Default: the name with 列表. */
  list?: string
  /** What stands before 新增 and 编辑, or the two titles. Default: the name. */
  form?: string | readonly [added: string, edited: string]
  /** What the list calls the page of a record. Default: the name with 详情. */
  detail?: string
  /** Of the approval settings. Default: the name. */
  approval?: string
}

/** What the query of a family's pages fixes. */
export interface Given<T> {
  /** Stronger than those of the family. */
  titles?: Titles
  /** Start values of the search, and the names shown for them. */
  preset?: Query
  /** In every search, stronger than what the user enters. */
  filter?: Query
  /** Beside the filter in every search, and in every save. What is missing comes from the edited record. */
  body?: Query
  /** What the list opens the form with. */
  adds?: QueryInput
  /** Start values of the form, and the names shown for them. */
  values?: { readonly [F in Key<T>]?: unknown }
  /** How many pages a save goes back. Default: 1. */
  back?: number
}

/** Read-only fields behind the nth of the form's. */
export type Inserts<T> = { readonly [after: number]: Rows<T> }

/** What became of a record: a title above texts and lists of files, each with its label. */
export interface Block {
  title: string
  rows: Readonly<Record<string, unknown>>
}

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
  /** The record can do without. Default: it takes a line, and what the editor requires in each, to send it. */
  optional?: true
  /** Where lines come from. Default: they are those that the record has, and stay. */
  add?: readonly Adder<T, L>[]
  /** Each row has a button that removes it, beside that of the editor. */
  removes?: true
  /** Names what was picked: the same again is skipped. Default: it gets a further line. */
  key?: Key<L>
  /**
   * What lines tell of a field of the record, as the stock of its project, is read anew when that field changes. It is
   * written into the lines with the same `key`; lines for which nothing comes go.
   */
  follows?: { readonly [F in Key<T>]?: (values: T) => Promise<readonly Partial<L>[]> }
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
    fields: OwnFields<L>
  }
  /** Set on every line that changes. */
  computed?: { readonly [F in Key<L>]?: (line: L) => unknown }
  /** Fields of the record that hold the sum of a field of the lines, with two decimals, or what a function gives. */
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
      [P in Picker]: Call<T, P, Pickers[P]['query']> & {
        /** One line for each that was picked, or several. */
        row: (picked: Pickers[P]['record'], values: T) => L | readonly L[]
      }
    }[Picker]
)
export type Line<Rows> = Rows extends readonly (infer L)[] ? L : never

/** A new record starts with what another one holds. */
export interface Start<T> {
  /** The path of the other's calls. */
  api: string
  /** The key of the page's query that names it. Default: `id`, on a page that edits nothing. */
  by?: string
  /** What the fields and lines start with, and the names shown for them. Default: what the other calls the same. */
  // biome-ignore lint/suspicious/noExplicitAny: a declaration says what the path gives
  values?: (other: any) => { readonly [F in Key<T>]?: unknown }
}

/**
 * A record type with its list, form and detail page. Only what differs from the usual is said; titles follow from
 * the name, calls from the path of the server, fields from the server's settings.
 */
export interface Family<T extends Filed> {
  /** Selects the server's settings and the approval. A type without one has neither. */
  marking?: RecordType
  name: string
  /** The path of its calls. */
  api: string
  /** Those that aren't called list, look, add, edit and del. */
  calls?: CallNames
  /** The permission that "/add" and "/edit" extend. */
  right: string
  titles?: Titles
  /** The names of its pages in the folder. Default: index, form, and the detail page that its type has. */
  pages?: { list?: string; form?: string; detail?: string }
  given?: (query: Readonly<Record<string, string>>) => Given<T>
  /** Set on every record that arrives. */
  computed?: { readonly [F in Key<T>]?: (record: T) => unknown }
  fields?: Fields<T>
  /**
   * How fields depend on the others, in the form and on the detail page. Hidden fields keep their value. Those that
   * are absent from the form are saved empty; when they return, they hold what they started with.
   */
  rules?: (values: T) => {
    readonly [F in Key<T>]?: 'hidden' | 'absent' | 'required' | 'fixed' | undefined
  }

  /** Without a card there is no list page; without a form, either, only the detail page that others link to. */
  card?: Card<T>
  list?: {
    /** Tabs above the list by name, each with what it asks for beside the search. */
    tabs?: { readonly [name: string]: Query }
    /** Search fields held by the client. Default: the server's settings. */
    search?: OwnFields<T>
    /** flagged: rows that the server marks so; any: every row. Default: flagged and not in approval. */
    deletes?: 'flagged' | 'any' | 'none'
    actions?: readonly Action<T>[]
    /** What a tap on a card opens; nothing with undefined. Default: the record's own page. */
    opens?: (record: T) => Link | undefined
    /** Loads each time it is shown. */
    fresh?: true
    /** The filter stands beside `page`, not in `search_field`, and no order is asked for. */
    flat?: true
    /** Records are not added here. */
    readOnly?: true
  }
  form?: {
    /** Default: the server's settings. */
    fields?: PageFields<T>
    starts?: Start<T>
    inserts?: Inserts<T>
    /** Set whenever what it depends on changes. */
    computed?: { readonly [F in Key<T>]?: (values: T) => unknown }
    /** The fields whose texts make the record's `title`. */
    title?: readonly Key<T>[]
    /** "审批设置" is offered without an approval flow, too. */
    approval?: 'always'
    /** The record type whose approval decides, where it is not its own. */
    approvalOf?: RecordType
    /** What keeps the record from being saved, beside fields and lines that lack something. */
    mistake?: (values: T, isDraft: boolean) => string | false | undefined
    lines?: { readonly [F in Key<T>]?: Lines<T, Line<T[F]>> }
  }
  detail?: {
    /** Without the header that names the applicant. */
    applicant?: false
    /** What the form is opened with to edit the record, beside its id. */
    edits?: (record: T) => QueryInput
    /** Default: those of the form. */
    fields?: PageFields<T>
    /** Default: those of the form. */
    inserts?: Inserts<T>
    /** Further texts and files below the fields. */
    blocks?: (record: T) => readonly (Block | false)[]
    /** Other tables than those of the form's lines; false leaves one out. */
    tables?: { readonly [F in Key<T>]?: ShownTable<Line<T[F]>, T> | false }
    buttons?: readonly Action<T>[]
    /** Above the fields. */
    top?: Part
    /** Below the fields. */
    below?: Part
    tabs?: { readonly [title: string]: Part }
  }
}

/**
 * The kit itself works with records of every kind and knows them by their keys. The compiler checks a declaration
 * where it is written.
 */
// biome-ignore lint/suspicious/noExplicitAny: see above
export type AnyRecord = any
export type AnyFamily = Family<AnyRecord>
export interface AnyField extends Omit<Field<AnyRecord>, 'from'> {
  from?: Picker | ((values: AnyRecord) => Picker | undefined)
  query?: (values: AnyRecord) => object
  needs?: Named<string>
  fills?: Named<Text<AnyRecord>> | ((chosen: AnyRecord, values: AnyRecord) => AnyRecord)
}
export type AnyOwnField = AnyField &
  Pick<OwnField<AnyRecord>, 'title' | 'required' | 'maxlength' | 'placeholder'>
export type AnyFields = Named<AnyField>
export type AnyOwnFields = Named<AnyOwnField>
export interface AnyLines extends Omit<Lines<AnyRecord, AnyRecord>, 'add' | 'editor'> {
  add?: readonly AnySource[]
  editor?: Omit<NonNullable<Lines<AnyRecord, AnyRecord>['editor']>, 'fields'> & { fields: AnyOwnFields }
}
/** Where lines come from: a picker, or an empty line to fill in. */
export interface AnySource extends Pick<AnyField, 'query' | 'needs'> {
  text: string
  when?: (values: AnyRecord) => boolean
  from?: Picker
  row: (picked?: AnyRecord, values?: AnyRecord) => AnyRecord | readonly AnyRecord[]
  opens?: true
}
type Named<V> = { readonly [name: string]: V | undefined }

import type { Component } from 'vue'
import type { CallNames } from '@/api/records'
import type { QueryInput } from '@/platform/pages'
import type { Action } from './actions'
import type { Fields, Inserts, OwnFields, PageFields } from './fields'
import type { Line, Lines, ShownTable } from './lines'
import type { AnyRecord, Filed, Key, Link, Query, Rows, Text } from './record'
import type { RecordType } from './recordTypePages'

/** A Vue component, loaded when first shown. Its props are the `record`, and `reload` to fetch it again. */
export type Part = () => Promise<{ default: Component }>

/** The badge next to the title of a card. */
type Mark = readonly [text: string, color: string, background?: string]
export interface Badge<T> {
  field: Key<T>
  styles: { readonly [value: string]: Mark }
}

export interface Card<T> {
  title?: Text<T>
  /** Chosen by the code in a field, or by a function of the record. */
  badge?: Badge<T> | ((record: T) => Mark)
  tags?: readonly Text<T>[]
  rows: readonly Rows<T>[]
}

/** Fills a new record from another one. */
export interface Start<T> {
  /** Base path of the API calls for the other record. */
  api: string
  /**
   * The query parameter with the other record's id. If the page is opened without it, the new record only has its usual
   * start values. Default: `id`. With this default, a form requires the parameter, and can only add records, not edit
   * them.
   */
  by?: string
  /**
   * Start values of fields and lines, with the names to show for ids (`project_name` for `project_id`). If they include
   * the other record's `id`, the new record is a copy: missing fields are empty, without their usual start value.
   * Default: the values of the other record.
   */
  // biome-ignore lint/suspicious/noExplicitAny: declarations give the type of the other record
  values?: (other: any) => { readonly [F in Key<T>]?: unknown }
}

interface Titles {
  /** Default: the name followed by 列表. */
  list?: string
  /** The text before 新增 and 编辑, or both titles in full. Default: the name. */
  form?: string | readonly [added: string, edited: string]
  /** Default: the name followed by 详情. */
  detail?: string
  /** Of the approval settings. Default: the name. */
  approval?: string
}

/** What the pages of a family derive from their query. */
interface Given<T> {
  /** Override the titles of the family. */
  titles?: Titles
  /** Start values of the search, with the names to show for ids. */
  preset?: Query
  /** Applied to every search. Overrides what the user enters. */
  filter?: Query
  /** Sent with every search (next to the filter) and every save. Undefined values are taken from the edited record. */
  body?: Query
  /** Query with which the list opens the form for a new record. */
  adds?: QueryInput
  /** Start values of the form, with the names to show for ids. They also replace the fields of an edited record. */
  values?: { readonly [F in Key<T>]?: unknown }
  /** How many pages a save goes back. Default: 1. */
  back?: number
}

/** A titled section of the detail page. Its rows are texts or lists of files, by label. */
export interface Block {
  title: string
  rows: Readonly<Record<string, unknown>>
}

/**
 * A record type with its list, form and detail page. Whatever a declaration leaves out has a default: titles follow
 * from the name, calls from the path, fields from the server's settings.
 */
export interface Family<T extends Filed> {
  /** Key of its settings and its approval on the server. A type without a key has neither. */
  marking?: RecordType
  name: string
  /** Base path of its API calls. */
  api: string
  /** Names of the calls, where they differ from list, look, add, edit and del. */
  calls?: CallNames
  /** The permission without its ending "/add" or "/edit". */
  right: string
  titles?: Titles
  /**
   * The names of its pages in the folder. Default: `index`, `form`, and the detail page in `recordTypePages`. An empty
   * `list` means that there is no list page: projects are listed in one of the app's main tabs.
   */
  pages?: { list?: string; form?: string; detail?: string }
  given?: (query: Readonly<Record<string, string>>) => Given<T>
  /** Fields that are computed for every fetched record. */
  computed?: { readonly [F in Key<T>]?: (record: T) => unknown }
  /** Fields that lists show with their time even if it is 00:00. Other pages know this from the kind of the field. */
  times?: readonly Key<T>[]
  fields?: Fields<T>
  /**
   * How fields depend on each other. `hidden`: neither in the form nor on the detail page; `unasked`: not in the form.
   * Both keep their value. `absent`: not in the form, saved empty; once back, it is optional, and has the value that it
   * had when the form opened, or that a choice has filled in since. If that is empty, it has its start value.
   */
  rules?: (values: T) => {
    readonly [F in Key<T>]?: 'hidden' | 'unasked' | 'absent' | 'required' | 'optional' | 'fixed' | undefined
  }

  /** Without a card there is no list page. Without card and form there is only the detail page, for links to it. */
  card?: Card<T>
  list?: {
    /** Tabs above the list: their titles, and what each sends along with the search. */
    tabs?: { readonly [name: string]: Query }
    /** Search fields declared by the app. Default: the server's settings. */
    search?: OwnFields<T>
    /** Rows that can be deleted. `flagged`: those with `btn.is_del`. Default: these, unless they are in approval. */
    deletes?: 'flagged' | 'any' | 'none'
    actions?: readonly Action<T>[]
    /** What a tap on a card opens; undefined: nothing. Default: the record's detail page. */
    opens?: (record: T) => Link | undefined
    /** Reloads whenever the user comes back to it. Default: only after changes. */
    fresh?: true
    /** Sends the filter next to `page` instead of in `search_field`, and no sort order. */
    flat?: true
    /** Records can't be added here. */
    readOnly?: true
  }
  form?: {
    /** Default: the server's settings. */
    fields?: PageFields<T>
    starts?: Start<T>
    inserts?: Inserts<T>
    /** Computed fields, updated when a value that they use changes. They can use the names of chosen records, too. */
    computed?: { readonly [F in Key<T>]?: (values: T) => unknown }
    /** The fields whose texts make up the record's `title`, followed by the name of the user. */
    title?: readonly Key<T>[]
    /** `always`: shows 审批设置 even if there is no approval flow. `never`: saves no `approve_status`. */
    approval?: 'always' | 'never'
    /** The record type that decides whether the form offers 提交审批; '' if it never does. Default: its own. */
    approvalOf?: RecordType | ''
    /**
     * For entries about another record, such as a payment. If a save gets no answer or the record has changed, the page
     * closes, so that nothing is booked twice.
     */
    closes?: true
    /**
     * Why the record can't be saved, besides missing fields. Has to accept values that are the same in `stored`. Files
     * are a list in `values`, empty if there are none, but a text with their ids in `stored`.
     */
    mistake?: (values: T, stored: T) => string | false | undefined
    lines?: { readonly [F in Key<T>]?: Lines<T, Line<T[F]>> }
  }
  detail?: {
    /** Hides the header with the applicant. */
    applicant?: false
    /** Query with which the form opens to edit the record, in addition to `id`. `false`: no edit button. */
    edits?: ((record: T) => QueryInput) | false
    /** Default: those of the form. */
    fields?: PageFields<T>
    /** Default: those of the form. */
    inserts?: Inserts<T>
    /** Sections with further texts and files below the fields. */
    blocks?: (record: T) => readonly (Block | false)[]
    /** Tables that replace or complement those of the form's lines; `false` hides one. */
    tables?: { readonly [F in Key<T>]?: ShownTable<Line<T[F]>, T> | false }
    buttons?: readonly Action<T>[]
    /** Figures, side by side above the fields. */
    amounts?: Rows<T>
    /** Below the fields. */
    below?: Part
    tabs?: { readonly [title: string]: Part }
  }
}

export type AnyFamily = Family<AnyRecord>

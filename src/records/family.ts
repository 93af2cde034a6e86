import type { Component } from 'vue'
import type { CallNames } from '@/api/records'
import type { QueryInput } from '@/platform/pages'
import type { Action } from './actions'
import type { Fields, Inserts, OwnFields, PageFields } from './fields'
import type { Line, Lines, ShownTable } from './lines'
import type { AnyRecord, Filed, Key, Link, Query, Rows, Text } from './record'
import type { RecordType } from './recordTypePages'

/** A Vue file, loaded when first shown. It gets the record, and `reload` to fetch it again. */
export type Part = () => Promise<{ default: Component }>

/** What stands beside the title of a card. */
type Mark = readonly [text: string, color: string, background?: string]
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

/** A new record starts with what another one holds. */
export interface Start<T> {
  /** The path of the other's calls. */
  api: string
  /**
   * The key of the page's query that names it; without it the record starts empty. Default: `id`, on a page that edits
   * nothing.
   */
  by?: string
  /**
   * What the fields and lines start with, and the names shown for them. Together with the other's `id` it is a copy: what
   * that lacks is empty. Default: what the other calls the same.
   */
  // biome-ignore lint/suspicious/noExplicitAny: a declaration says what the path gives
  values?: (other: any) => { readonly [F in Key<T>]?: unknown }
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
interface Given<T> {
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

/** What became of a record: a title above texts and lists of files, each with its label. */
export interface Block {
  title: string
  rows: Readonly<Record<string, unknown>>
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
  /**
   * The names of its pages in the folder. Default: index, form, and the detail page that its type has. The list has none
   * where it is a tab.
   */
  pages?: { list?: string; form?: string; detail?: string }
  given?: (query: Readonly<Record<string, string>>) => Given<T>
  /** Set on every record that arrives. */
  computed?: { readonly [F in Key<T>]?: (record: T) => unknown }
  /** Fields that lists show with their time, also at midnight. Elsewhere the kind of the field tells it. */
  times?: readonly Key<T>[]
  fields?: Fields<T>
  /**
   * How fields depend on the others, in the form and on the detail page. Hidden fields keep their value, as do those that
   * only the form leaves out, being unasked. Those that are absent from the form are saved empty; when they return, they
   * hold what they started with, and can be left empty.
   */
  rules?: (values: T) => {
    readonly [F in Key<T>]?: 'hidden' | 'unasked' | 'absent' | 'required' | 'optional' | 'fixed' | undefined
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
    /** Set whenever what it depends on changes, such as the name of what was chosen. */
    computed?: { readonly [F in Key<T>]?: (values: T) => unknown }
    /** The fields whose texts make the record's `title`. */
    title?: readonly Key<T>[]
    /** always: "审批设置" is offered without an approval flow, too; never: no state of approval is saved. */
    approval?: 'always' | 'never'
    /** The record type whose approval decides, where it is not its own; '' where none does. */
    approvalOf?: RecordType | ''
    /**
     * It enters something about another record, such as a payment: when nobody knows whether that has worked, the page
     * closes, so that nothing is booked twice.
     */
    closes?: true
    /** What keeps the record from being saved, beside fields and lines that lack something. What is `stored` so doesn't. */
    mistake?: (values: T, stored: T) => string | false | undefined
    lines?: { readonly [F in Key<T>]?: Lines<T, Line<T[F]>> }
  }
  detail?: {
    /** Without the header that names the applicant. */
    applicant?: false
    /** What the form is opened with to edit the record, beside its id. `false`: the footer doesn't offer that. */
    edits?: ((record: T) => QueryInput) | false
    /** Default: those of the form. */
    fields?: PageFields<T>
    /** Default: those of the form. */
    inserts?: Inserts<T>
    /** Further texts and files below the fields. */
    blocks?: (record: T) => readonly (Block | false)[]
    /** Other tables than those of the form's lines; false leaves one out. */
    tables?: { readonly [F in Key<T>]?: ShownTable<Line<T[F]>, T> | false }
    buttons?: readonly Action<T>[]
    /** Side by side above the fields. */
    amounts?: Rows<T>
    /** Below the fields. */
    below?: Part
    tabs?: { readonly [title: string]: Part }
  }
}

export type AnyFamily = Family<AnyRecord>

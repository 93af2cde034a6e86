import type { Database, Stored } from './database'
import type { Field, Target } from './fields'
import type { Data } from './values'

/* What a record type can say of itself, and what its functions can ask of the call that runs them. */

type Of<T> = (record: Data, call: Call) => T

/** One right, or several of which one is enough. The empty text lets everybody in who is signed in. */
export type Right = string | readonly string[]
/** What answers a path, and who may call it. */
export type Guarded = readonly [right: Right, answer: (call: Call) => unknown]
export type Answer = ((call: Call) => unknown) | Guarded
export type Answers = { readonly [path: string]: Answer }

/** The names of the usual calls below the base path; `false` where the type has none. */
export interface CallNames {
  list?: string | false
  look?: string | false
  add?: string | false
  edit?: string | false
  del?: string | false
  /** How a delete names the record: `{ ids: { ids: ID } }`, or a GET that ends with the id. Default: `{ ids: ID }`. */
  deletes?: 'nested' | 'path'
}

export interface Declaration {
  /** Its key in settings, approval, menu and links. */
  marking: string
  name: string
  /** The base path of list, look, add, edit and del; several when pages spell it in several ways. */
  api?: string | readonly string[]
  /** How pages call those five, where it isn't the usual. */
  calls?: CallNames
  /**
   * The right that opens it; its buttons are `/add` and `/edit` below that. Default: what the menu says for the
   * marking. One by one where they differ; the empty text lets everybody in.
   */
  right?: string | { see?: Right; add?: Right; edit?: Right; del?: string }
  /** It goes through approval: by the manager, then the director, or by these accounts in turn. */
  approval?: true | readonly string[]
  /** The field that names a record to people. Default: the form's first text field. */
  title?: string
  /** The entries form a tree by `pid`; a search for one finds those below it, too. */
  tree?: true
  /** All companies have these records in common. */
  shared?: true

  form?: readonly Field[]
  /**
   * Its fields by name, those that every type has (firm_id, approve_status, creator, createtime, time), or further ones
   * in full. Default: what a list of the form's fields can be narrowed by.
   */
  search?: readonly (string | Field)[]
  /** Further fields that forms send: pages draw them without the settings. */
  further?: readonly Field[]
  /** Further fields that refer to a record: field → marking (or "file", "image"). */
  refers?: { readonly [field: string]: Target }
  /** Lists of lines inside the record, each with the fields of a line that are checked or refer to something. */
  lines?: { readonly [field: string]: readonly Field[] }
  /** Where the name of a referred record goes. Default: the field, `_id` cut off, with `_name`. */
  names?: { readonly [field: string]: string }

  /** What only the server writes, with its first value: nothing that a form sends gets in here. */
  state?: Data
  /** Worked out each time a record is read; lists can be narrowed by it like by any field. */
  derived?: { readonly [field: string]: Of<unknown> }
  /** Further flags of `btn`, such as `is_pay`. */
  buttons?: { readonly [flag: string]: Of<unknown> }

  /** The money that a record has moved, once it is in effect: `({ receipt_money, receipt_time }) => ({ in: … })`. */
  moves?: Of<Movement | readonly Movement[]>
  /** Why a record in effect can't be deleted, where others build upon it without naming it, or stock has moved. */
  kept?: Of<string | false>
  /** The field that says how much may be paid out for a record. Set by `payable`. */
  due?: string

  /** The field that `start_time` and `end_time` of a search mean. Default: createtime. */
  range?: string
  /** How a value of the search narrows the list, where it is not "the field has this value". */
  filters?: { readonly [key: string]: (record: Data, value: string, call: Call) => unknown }
  /** The records that the user gets to see. Default: all of the company's. */
  shows?: Of<unknown>
  /** The rights of other modules whose pages lead to these records, or choose one without keeping it. `''`: everybody. */
  readers?: readonly string[]

  /**
   * Completes the values that are about to be saved. It refuses only what not even a draft can be; `before` is the
   * record as it was.
   */
  beforeSave?: (values: Data, call: Call, before: Data | undefined) => void
  /**
   * Refuses what makes no sense, and what exceeds a limit that records share, such as the rest of a contract or the
   * stock. Asked when a record is submitted and again when it takes effect; `call.all`, and the sums that follow from
   * it, leave it out meanwhile.
   */
  limits?: Of<void>
  /** The record is saved; it may be a draft still. */
  afterSave?: (record: Data, call: Call, before: Data | undefined) => void
  /** What goes or changes along with a record that is deleted. */
  beforeDelete?: Of<void>
  /** A record takes effect: it was approved, or added without needing it. */
  approved?: Of<void>

  /** Further paths below the base path, or another answer for one of the five. Open to who may see the records. */
  reads?: Answers
  /** The same for what changes something. Open to the holders of the type's right, and to who may edit. */
  actions?: Answers

  /** What a new company server starts with. References are written as the other record's name. */
  seeds?: readonly Data[]
}

export interface Calls {
  calls: { readonly [path: string]: Guarded }
}

/** Money that came to an account of the company, or left it. */
export interface Movement {
  /** One of the two. */
  in?: unknown
  out?: unknown
  date: unknown
  /** Default: the record's `firm_account`. */
  account?: unknown
  /**
   * The entry of a dictionary that it is filed under. Default: the `funds_type` of what it was paid for. Money without
   * one is missing from boards and reports.
   */
  subject?: unknown
  /** Who gave or got it. Default: the `payer_unit` of what it was paid for, or its `payer_name`. */
  party?: unknown
  /** The user who handled it. Default: who noted it. */
  by?: unknown
  /** The record that it was paid for, if that is another. */
  for?: Data | undefined
}

/** A record type with everything filled in that its declaration leaves to the usual. */
export interface Kind extends Omit<Declaration, 'right' | 'title' | 'approval' | 'api' | 'lines'> {
  api: readonly string[]
  title: string
  /** The page of its list, if it has one. */
  route: string
  /** The accounts that approve it, in turn. None: it takes effect at once. */
  approvers: readonly string[]
  rights: Rights
  /** What opens the modules whose records refer to these, or whose pages lead to them. */
  choosers: readonly string[]
  /** The fields of the form and the search, by name. */
  fields: ReadonlyMap<string, Field>
  /** The fields that it keeps of what forms send. */
  accepts: ReadonlySet<string>
  /** What forms send is checked against these; lines by the field that holds them. */
  checks: { record: readonly Field[]; lines: { readonly [field: string]: readonly Field[] } }
  references: readonly Reference[]
  /** The same for the lines that it holds, by their field. */
  lines: { readonly [field: string]: readonly Reference[] }
  /** What a record holds before anybody fills it. */
  blank: Data
}
/** The rights to do something with its records. What has none, nobody may do. */
export interface Rights {
  see: Right | undefined
  add: Right | undefined
  edit: Right | undefined
  del: string
}
/** A field that holds ids, what they belong to, and the field that gets the names, if there is one. */
export interface Reference {
  field: string
  to: string
  name: string
}

/** Who calls. */
export interface Session {
  user: number
  /** The group of companies whose records the user works with. */
  space: number
  /** A right holds for everything below it, too; "*" is all but "allDel". */
  rights: readonly string[]
  /** What the user's token is kept under. */
  hash?: string
}

export interface Row {
  id: number
  type: string
  space: number
  creator: number
  createtime: string
  approve_status: number
  data: string
  flow: string | null
  /** Rises with every change. */
  version: number
}

/** One call of the server: who calls with what, and the way to the records. It is saved whole or not at all. */
export interface Call {
  readonly database: Database
  readonly session: Session
  readonly body: Data
  /** What follows the path of the call: mostly a record's id. */
  readonly id: string
  /** The address by which the caller reaches this server. */
  readonly origin: string
  readonly now: string
  /** All record types, by their marking. */
  readonly kinds: ReadonlyMap<string, Kind>
  /** What the user reads when it is done. */
  message: string

  readonly user: Data
  /** Whether the user holds a right, or one of several. Nobody holds one that is not there. */
  may(right: Right | undefined): boolean
  need(right: Right | undefined): void
  /** Refuses what the user decided on a version of the record that is no longer there. Not every caller names one. */
  needSeen(record: Data): void

  /** The record with this id, with its names and derived fields. */
  find(marking: string, id: unknown): Data | undefined
  /** The same, for calls that make no sense without it. */
  record(marking: string, id: unknown): Data
  /** The records of a type, the oldest first: all, or those that hold these ids and codes. */
  all(marking: string, where?: Data): readonly Data[]
  /** The same as they are kept, without names and derived fields: for sums of very many. */
  stored(marking: string): readonly Stored[]
  /** Those of them that the user gets to see in their list. */
  shown(marking: string): readonly Data[]
  /** Does the work as if the record were not among the others of its type. */
  without(record: Data, work: () => void): void
  /** Any rows as the answer of a list: searched, sorted and paged as the request asks. */
  page(rows: readonly Data[], request?: Data, searched?: Partial<Searched>): Data
  /** The names behind "3,8". */
  names(marking: string, value: unknown): string
  /** The ids of a type that records refer to, each with the name of what such a record is. */
  usersOf(marking: string): ReadonlyMap<number, string>
  /** Worked out once in a call, and again after a change. */
  cachedForCall<Value>(key: string, compute: () => Value): Value
  /**
   * Worked out once for all calls, and again after a change of any type whose records it has looked at. It must hold
   * plain data, no records: each call reads those itself.
   */
  cachedForAll<Value>(key: string, compute: (call: Call) => Value): Value
  /** The marking of a record. */
  typeOf(record: Data): string
  /** A record as it is stored. What all companies share is kept by the first of them. */
  row(record: Data): Row

  /** Keeps a record as it is given: no right and no rule of its type is asked. */
  add(marking: string, record: Data): Data
  /** Changes these fields of a record, and gives it as it is now. */
  change(record: Data, changes: Data): Data
  remove(record: Data): void
  /** What the path of another type would answer: `call.ask('imprest_pay', 'add', { … })`. */
  ask(marking: string, path: string, body?: Data, id?: string): unknown
  /**
   * Leaves a message about a record for these users, and sends it to the phones they are signed in on. Kind 1 warns
   * of something, kind 2 tells of something that happened.
   */
  inform(users: readonly number[], record: Data, name: string, kind?: 1 | 2): void
}
/** What has to be known about records to search them. */
export type Searched = Pick<Kind, 'fields' | 'references' | 'filters' | 'range' | 'tree'>

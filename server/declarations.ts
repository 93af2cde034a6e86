import type { Database, Stored } from './database'
import type { Field, Target } from './fields'
import type { Data } from './values'

/* The options of a record type, and the call that its functions get. */

type Of<T> = (record: Data, call: Call) => T

/** A right, or several of which one is enough. An empty string admits every signed-in user. */
export type Right = string | readonly string[]
/** The right that a call needs, and the function that answers it. */
export type Guarded = readonly [right: Right, answer: (call: Call) => unknown]
export type Answer = ((call: Call) => unknown) | Guarded
export type Answers = { readonly [path: string]: Answer }

/** The names of the five usual calls below the base path; `false` for a call that the type doesn't have. */
export interface CallNames {
  list?: string | false
  look?: string | false
  add?: string | false
  edit?: string | false
  del?: string | false
  /** Where a delete has the id: nested in `{ ids: { ids: ID } }`, or at the end of a GET. Default: `{ ids: ID }`. */
  deletes?: 'nested' | 'path'
}

export interface Declaration {
  /** Its key in settings, approval, menu and links. */
  marking: string
  name: string
  /** The base path of list, look, add, edit and del; several if pages use different ones. */
  api?: string | readonly string[]
  /** The names of these five calls, where they differ from the usual ones. */
  calls?: CallNames
  /**
   * The right to see the records; adding and editing need `RIGHT/add` and `RIGHT/edit`. Default: the rights of the menu
   * entry with the same marking. An object sets them one by one. An empty string admits everybody.
   */
  right?: string | { see?: Right; add?: Right; edit?: Right; del?: string }
  /** Records need approval: by the manager, then the director (`true`), or by these accounts in turn. */
  approval?: true | readonly string[]
  /** The field with the name of a record. Default: the form's first text field. */
  title?: string
  /** The records form a tree by `pid`. A search by one of them includes those below it. */
  tree?: true
  /** All companies see the first company's records of this type, and can add their own. */
  shared?: true

  form?: readonly Field[]
  /**
   * The search fields: names of form fields or of those that every type has (firm_id, approve_status, creator,
   * createtime, time), or whole fields. Default: some of the form's, with company, state and date.
   */
  search?: readonly (string | Field)[]
  /** Further fields that forms send. Pages draw them without the form settings. */
  further?: readonly Field[]
  /** Further fields that refer to a record: field → marking (or "file", "image"). */
  refers?: { readonly [field: string]: Target }
  /** Lists of lines inside the record, each with the fields of a line that are checked or refer to something. */
  lines?: { readonly [field: string]: readonly Field[] }
  /** Which field gets the name of a referenced record. Default: `team_name` for `team_id`. */
  names?: { readonly [field: string]: string }

  /** Fields that only the server writes, with their initial values. Forms can't change them. */
  state?: Data
  /** Fields that are computed each time a record is read. Lists can be searched by them, too. */
  derived?: { readonly [field: string]: Of<unknown> }
  /** Further flags of `btn`, such as `is_pay`. */
  buttons?: { readonly [flag: string]: Of<unknown> }

  /** The money that a record in effect has moved: `({ receipt_money, receipt_time }) => ({ in: … })`. */
  moves?: Of<Movement | readonly Movement[]>
  /** Why a record in effect can't be deleted, such as moved stock. Money and references are checked anyway. */
  kept?: Of<string | false>
  /** The field that says how much may be paid out for a record. Set by `payable`. */
  due?: string

  /** The date field that is searched with `start_time` and `end_time`. Default: createtime. */
  range?: string
  /** Tests for search keys that mean something other than "the field has this value". */
  filters?: { readonly [key: string]: (record: Data, value: string, call: Call) => unknown }
  /** Whether the user may see a record. Default: yes. Its creator and approvers can open it anyway. */
  shows?: Of<unknown>
  /** Rights of other modules whose pages link to these records, or pick one without storing it. `''`: everybody. */
  readers?: readonly string[]

  /**
   * Completes the values before they are saved. Refuse here only what even a draft can't contain, and everything else
   * in `limits`. `before` is the record before the change; a new one has none.
   */
  beforeSave?: (values: Data, call: Call, before: Data | undefined) => void
  /**
   * Refuses records that make no sense, or exceed a limit that they share with others, such as the rest of a contract
   * or the stock. Called when a record is submitted and again when it takes effect, or on every save if it needs no
   * approval. During the call, `call.all` and the sums based on it leave out the record.
   */
  limits?: Of<void>
  /** Called after a record was saved, before it is submitted or takes effect. */
  afterSave?: (record: Data, call: Call, before: Data | undefined) => void
  /** Called before a record is deleted, to delete or change what depends on it. */
  beforeDelete?: Of<void>
  /** Called when a record takes effect: once it is approved, or added if it needs no approval. */
  approved?: Of<void>

  /** Further calls below the base path that read, or replace one of the five. Open to users who may see the records. */
  reads?: Answers
  /** The same for calls that change something. Open to users with the type's right, or the right to edit. */
  actions?: Answers

  /** The records that a new server starts with. They refer to other records by name. */
  seeds?: readonly Data[]
}

export interface Calls {
  calls: { readonly [path: string]: Guarded }
}

/** Money that came to an account of the company, or left it. */
export interface Movement {
  /** The amount is either `in` or `out`. */
  in?: unknown
  out?: unknown
  date: unknown
  /** Default: the record's `firm_account`. */
  account?: unknown
  /**
   * The dictionary entry that it is filed under. Default: the `funds_type` of the record that it was paid for. Without
   * a subject, boards and reports only count the money if a field of the type refers to a dictionary of subjects.
   */
  subject?: unknown
  /** Who paid or received it. Default: the `payer_unit` of the record that it was paid for, or its `payer_name`. */
  party?: unknown
  /** The user who handled it. Default: the creator of the record. */
  by?: unknown
  /** The record that it was paid for, if not this one. */
  for?: Data | undefined
}

/** A record type with all defaults filled in. */
export interface Kind extends Omit<Declaration, 'right' | 'title' | 'approval' | 'api' | 'lines'> {
  api: readonly string[]
  title: string
  /** The route of its list, or an empty string. */
  route: string
  /** The accounts that approve a record, in turn. Without any, it takes effect at once. */
  approvers: readonly string[]
  rights: Rights
  /** The rights of other modules whose records refer to these, or whose pages link to them. */
  choosers: readonly string[]
  /** The fields of the form and the search, and the `further` ones, by name. */
  fields: ReadonlyMap<string, Field>
  /** The fields that are stored when a form sends them. */
  accepts: ReadonlySet<string>
  /** The fields that forms are checked against; those of lines by the field that holds the lines. */
  checks: { record: readonly Field[]; lines: { readonly [field: string]: readonly Field[] } }
  references: readonly Reference[]
  /** The references in lines, by the field that holds the lines. */
  lines: { readonly [field: string]: readonly Reference[] }
  /** Default values for fields that a record doesn't store. */
  blank: Data
}
/** The rights to see and change the records. If one is `undefined`, nobody has it. */
export interface Rights {
  see: Right | undefined
  add: Right | undefined
  edit: Right | undefined
  del: string
}
/** A field with ids of records of the type `to`, and the field that gets their names, if there is one. */
export interface Reference {
  field: string
  to: string
  name: string
}

/** The signed-in user. */
export interface Session {
  user: number
  /** The group of companies whose records the user works with. */
  space: number
  /** A right includes all below it, as "a/b" does "a/b/add". "*" includes all but "allDel". */
  rights: readonly string[]
  /** The digest of the user's token, which identifies the session in the database. */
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
  /** Increases with every change. */
  version: number
}

/** One request: who sends it, with what, and access to the records. All its changes are saved, or none. */
export interface Call {
  readonly database: Database
  readonly session: Session
  readonly body: Data
  /** What follows the call's path in the URL, usually the id of a record. */
  readonly id: string
  /** The server's origin as the caller sees it, for links to files. */
  readonly origin: string
  readonly now: string
  /** All record types, by their marking. */
  readonly kinds: ReadonlyMap<string, Kind>
  /** The message that the user sees on success. */
  message: string

  readonly user: Data
  /** Whether the user holds a right, or one of several. Nobody holds `undefined`. */
  may(right: Right | undefined): boolean
  need(right: Right | undefined): void
  /** Refuses the call if the record has changed since the user saw it. Calls without a `version` pass. */
  needSeen(record: Data): void

  /** The record with this id, with its names and derived fields. */
  find(marking: string, id: unknown): Data | undefined
  /** The same, but refuses the call if the record doesn't exist. */
  record(marking: string, id: unknown): Data
  /** The records of a type, oldest first: all, or those whose fields hold these ids and codes. */
  all(marking: string, where?: Data): readonly Data[]
  /** All records as they are stored, without names and derived fields: faster for sums over very many. */
  stored(marking: string): readonly Stored[]
  /** The records that the user sees in the list of the type. */
  shown(marking: string): readonly Data[]
  /** Runs `work` while `all`, `stored` and the sums based on them leave out the record. */
  without(record: Data, work: () => void): void
  /** Any rows as the answer to a list request: searched, sorted and paged. */
  page(rows: readonly Data[], request?: Data, searched?: Partial<Searched>): Data
  /** The names of the records with these ids, such as "3,8". */
  names(marking: string, value: unknown): string
  /** The ids of this type's records that others refer to, each with the name of a type that refers to it. */
  usersOf(marking: string): ReadonlyMap<number, string>
  /** Computes a value once per call, and again after the call has changed a record. */
  cachedForCall<Value>(key: string, compute: () => Value): Value
  /**
   * Computes a value once for all calls, and again after a change to any record type that `compute` has read. The value
   * must be plain data, not records: these belong to a single call.
   */
  cachedForAll<Value>(key: string, compute: (call: Call) => Value): Value
  /** The marking of a record. */
  typeOf(record: Data): string
  /** The database row of a record. Refuses shared records, unless the user is in the first company. */
  row(record: Data): Row

  /** Stores a record as given. Checks the money that it moves, but no rights and no rules of its type. */
  add(marking: string, record: Data): Data
  /** Changes these fields of a record, and returns the changed record. */
  change(record: Data, changes: Data): Data
  remove(record: Data): void
  /** Calls another type as the user could, with all checks: `call.ask('imprest_pay', 'add', { … })`. */
  ask(marking: string, path: string, body?: Data, id?: string): unknown
  /**
   * Sends these users a message about a record, also to the phones they are signed in on. Kind 1 is a warning, kind 2
   * (default) a notice.
   */
  inform(users: readonly number[], record: Data, name: string, kind?: 1 | 2): void
}
/** The parts of a `Kind` that searches need. */
export type Searched = Pick<Kind, 'fields' | 'references' | 'filters' | 'range' | 'tree'>

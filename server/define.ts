import type { Call } from './call'
import type { Field, Target } from './fields'
import type { Movement } from './ledger'
import { refuse } from './values'

export type { Call } from './call'
export * from './fields'
export { amount, day, ids, linesOf, needSameProject, nest, refuse, sum } from './values'

// biome-ignore lint/suspicious/noExplicitAny: a record is whatever its form sends
export type Data = Record<string, any>
type Of<T> = (record: Data, call: Call) => T

/** What answers a path. With a right in front, only its holders may call it. */
export type Answer = ((call: Call) => unknown) | [right: string, answer: (call: Call) => unknown]
export type Answers = { readonly [path: string]: Answer }

export interface RecordType {
  /** Its key in settings, approval, menu and links. */
  marking: string
  name: string
  /** The base path of list, look, add, edit and del; several when pages spell it in several ways. */
  api?: string | readonly string[]
  /**
   * The right that opens it; its buttons are `/add` and `/edit` below that. Default: what the menu says for the
   * marking. One by one where they differ; the empty text lets everybody in.
   */
  right?: string | { see?: string; add?: string; edit?: string; del?: string }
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
   * Fields of the form by name, those that every type has (firm_id, approve_status, creator, createtime, time), or
   * fields of its own. Default: what a list of the form's fields can be narrowed by.
   */
  search?: readonly (string | Field)[]
  /** Further fields that forms send: pages draw them without the settings. */
  further?: readonly Field[]
  /** Further fields that refer to a record: field → marking (or "file", "image"). */
  refers?: { readonly [field: string]: Target }
  /** Lists of lines inside the record, each with the fields of a line that refer to something. */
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
  /** The field that says how much may be paid out for a record. Set by `payable`. */
  due?: string

  /** The field that `start_time` and `end_time` of a search mean. Default: createtime. */
  range?: string
  /** How a value of the search narrows the list, where it is not "the field has this value". */
  filters?: { readonly [key: string]: (record: Data, value: string, call: Call) => unknown }
  /** The records that the user gets to see. Default: all of the company's. */
  shows?: Of<unknown>

  /** Completes the values that are about to be saved, or refuses them. `before` is the record as it was. */
  beforeSave?: (values: Data, call: Call, before: Data | undefined) => void
  /**
   * Refuses what exceeds a limit that records share, such as the rest of a contract or the stock. Asked when a record
   * is submitted and again when it takes effect; `call.all`, and the sums that follow from it, leave it out meanwhile.
   */
  limits?: Of<void>
  /** The record is saved; it may be a draft still. */
  afterSave?: (record: Data, call: Call, before: Data | undefined) => void
  /** A record takes effect: it was approved, or added without needing it. */
  approved?: Of<void>

  /** Further paths below the base path, or another answer for one of the five. Open to who may see the records. */
  reads?: Answers
  /** The same for what changes something. Open to who may edit. */
  actions?: Answers

  /** What a new company server starts with. References are written as the other record's name. */
  seeds?: readonly Data[]
}

/** A record type: everything the server needs to keep, list, search and approve its records. */
export const defineType = (type: RecordType) => type

export interface Calls {
  calls: Answers
}
/** Answers for full paths that belong to no record type, such as boards and reports. */
export const defineCalls = (calls: Answers): Calls => ({ calls })

type Entries = readonly (string | Data)[] | { readonly [name: string]: Entries }

/**
 * A dictionary under /basics/MARKING, open to everybody and kept by the holders of `right`. Its entries are names,
 * records, or names with the entries below them.
 */
export const defineDictionary = (
  marking: string,
  name: string,
  right: string,
  entries: Entries,
  more: Partial<RecordType> = {},
): RecordType => ({
  marking,
  name,
  api: `/basics/${marking}`,
  right: { see: '', add: right, edit: right },
  title: 'name',
  tree: true,
  shared: true,
  refers: { pid: marking },
  derived: { can_delete: ({ id }, call) => Number(!call.usersOf(marking).has(id)) },
  beforeSave: ({ name }) => {
    if (!String(name ?? '').trim()) refuse('请输入名称')
  },
  seeds: branches(entries),
  ...more,
  // Callers name their own company, though all have the same entries.
  filters: { firm_id: () => true, ...more.filters },
})

const isList = (entries: Entries): entries is readonly (string | Data)[] => Array.isArray(entries)
const branches = (entries: Entries): Data[] =>
  isList(entries)
    ? entries.map(entry => ({
        status: 1,
        wight: 0,
        ...(typeof entry === 'string' ? { name: entry } : entry),
      }))
    : Object.entries(entries).map(([name, below]) => ({
        name,
        status: 1,
        wight: 0,
        children: branches(below),
      }))

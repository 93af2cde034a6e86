import type { Attachment, Id } from '@/forms/types'
import type { QueryInput } from '@/platform/pages'
import type { Amount } from '@/utils/money'
import type { Route } from '@/utils/pageTable'
import type { RecordType } from './recordTypePages'

export type { Amount, Attachment, Id }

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

export type Query = Readonly<Record<string, unknown>>
/**
 * The kit itself works with records of every kind and knows them by their keys. The compiler checks a declaration
 * where it is written.
 */
// biome-ignore lint/suspicious/noExplicitAny: see above
export type AnyRecord = any

export type Key<T> = keyof T & string
/** A field, shown as the user reads it (label, name of what it refers to), or a function of the record. */
export type Text<T> = Key<T> | ((record: T) => unknown)
/** Label to text: one line of a card, the columns of a table, read-only fields. A function leaves a line out with undefined. */
export type Rows<T> = { readonly [label: string]: Text<T> }

/** Where a tap leads: to a record, by its type and id, or to a page with its query. */
export type Link = readonly [RecordType, Id | null | undefined] | readonly [Route, QueryInput]

/** The company of a record, with the department if there is one. */
export const company = ({ firm_name, department_name }: Pick<Filed, 'firm_name' | 'department_name'>) =>
  department_name ? `${firm_name || '-'} 【${department_name}】` : (firm_name ?? '')

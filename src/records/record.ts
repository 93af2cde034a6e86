import type { Attachment, Id } from '@/forms/types'
import type { QueryInput } from '@/platform/pages'
import type { Amount } from '@/utils/money'
import type { Route } from '@/utils/pageTable'
import type { RecordType } from './recordTypePages'

export type { Amount, Attachment, Id }

/** The fields that every record has. */
export interface Filed {
  id: Id
  approve_status: number
  /** Increases with every change. Some servers don't send it. */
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
 * A record of any type. The kit accesses fields by name; whether they exist is checked where the type is declared, for
 * example in `defineRecord<Contract>`.
 */
// biome-ignore lint/suspicious/noExplicitAny: see above
export type AnyRecord = any

export type Key<T> = keyof T & string
/** A field, shown as text (label of a code, name of the record behind an id), or a function of the record. */
export type Text<T> = Key<T> | ((record: T) => unknown)
/**
 * Texts by label: a row of a card, table columns, or read-only fields. If a function returns undefined, cards and the
 * fields of a detail page leave out its label, too.
 */
export type Rows<T> = { readonly [label: string]: Text<T> }

/** Where a tap leads: to a record, by its type and id, or to a page with its query. */
export type Link = readonly [RecordType, Id | null | undefined] | readonly [Route, QueryInput]

/** The company of a record, with the department if there is one. */
export const company = ({ firm_name, department_name }: Pick<Filed, 'firm_name' | 'department_name'>) =>
  department_name ? `${firm_name || '-'} 【${department_name}】` : (firm_name ?? '')

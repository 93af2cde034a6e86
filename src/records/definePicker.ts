import { h } from 'vue'
import type { Answers, Picked } from '@/platform/answers'
import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { Declared } from './defineRecord'
import type { AnyRecord, Card, Fields, Id, Key, OwnFields, Query } from './family'
import type { RecordType } from './recordTypePages'

type ListEvent = { [Name in keyof Answers]: Answers[Name] extends Picked[] ? Name : never }[keyof Answers]
/** What the page was opened with. */
type Given = Readonly<Record<string, string>>
/** A value, or a function that gives it. */
export type ByQuery<V> = V | ((given: Given) => V)

/** A page that lists records of one kind and answers with those that the user ticks. */
export interface Picker<T extends { id: Id }> {
  title: ByQuery<string>
  event: ListEvent
  /** The call that lists the records. */
  url: ByQuery<string>
  /** The field that names a record. */
  shown: Key<T>
  /** Several can be ticked unless the opener wants one. Default: only if the opener wants it. */
  several?: true
  /** Default title: the name. */
  card: ByQuery<Card<T>>
  fields?: Fields<T>

  /** The record type whose search settings are used, or search fields of the picker's own. */
  search?: string | OwnFields<T>
  /** Search fields of that type that are left out. */
  without?: readonly string[]
  /** The filter stands beside `page`, not in `search_field`, and asks for no order. */
  flat?: true
  /** Start values of the search. Those without a search field stay. */
  preset?: (given: Given) => Query
  /** In every search, stronger than what the user has entered. What is undefined is left out. */
  filter?: Query | ((given: Given, entered: Readonly<Record<string, unknown>>) => Query)
  /** Beside the filter in every search, stronger than the usual. */
  body?: Query

  /** The form that opens for the chosen record when the picker starts a process (`routetype` "approve"). */
  starts?: {
    opens: Route
    query: (record: T) => QueryInput
    /** The process that the opener has to ask for. */
    marking?: RecordType
  }
}
export type AnyPicker = Picker<AnyRecord>

/** Declares the pickers of a folder, by the names of their pages. */
export function definePickers(pickers: Readonly<Record<string, AnyPicker>>): Declared {
  return {
    names: Object.keys(pickers),
    async page(name) {
      const picker = pickers[name]
      if (!picker) return undefined
      const { default: View } = await import('./PickerPage.vue')
      return () => h(View, { picker })
    },
  }
}
/** Checks a picker against the records that it lists. */
export const picker = <T extends { id: Id }>(declared: Picker<T>): AnyPicker => declared

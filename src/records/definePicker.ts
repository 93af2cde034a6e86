import { h } from 'vue'
import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { Declared, RecordFamily } from './defineRecord'
import type { AnyFamily, Card } from './family'
import type { Fields, OwnFields } from './fields'
import type { AnyRecord, Filed, Id, Query } from './record'
import type { RecordType } from './recordTypePages'

/** What the page was opened with. */
type Given = Readonly<Record<string, string>>
/** A value, or a function that gives it. */
export type ByQuery<V> = V | ((given: Given) => V)

/** A page that lists records of one kind and answers with those that the user ticks. */
export interface Picker<T extends { id: Id }> {
  title: ByQuery<string>
  /** The call that lists the records. */
  url: ByQuery<string>
  /** Several can be ticked unless the opener wants one. Default: only if the opener wants it. */
  several?: true
  /** The bar says 已选择： before the name of a single choice. */
  announces?: true
  /** Default title: the name. */
  card: ByQuery<Card<T>>
  fields?: Fields<T>
  /** Set on every record that arrives. */
  computed?: AnyFamily['computed']

  /** The record type whose search settings are used, or search fields of the picker's own. */
  search?: string | OwnFields<T> | undefined
  /** Search fields of that type that are left out. */
  without?: readonly string[]
  /** The filter stands beside `page`, not in `search_field`, and asks for no order. */
  flat?: true
  /** Start values of the search. Those without a search field stay. */
  preset?: (given: Given) => Query
  /** In every search, stronger than what the user has entered. Undefined values are left out. */
  filter?: Query | ((given: Given) => Query)
  /**
   * A filter that the user can change. It is left out when the choice is for a search, which may look for old records.
   */
  offers?: Query
  /** Beside the filter in every search, stronger than the usual. */
  body?: Query

  /** The form that opens for the chosen record when the picker starts a process (`routetype` "approve"). */
  starts?: {
    opens: Route
    query: (record: T) => QueryInput
    /** Only when the opener asks for this process. */
    marking?: RecordType
  }
}
export type AnyPicker = Picker<AnyRecord>

type Pickers = Readonly<Record<string, AnyPicker | (() => Promise<AnyPicker>)>>

export interface DeclaredPickers extends Declared {
  pickers: Pickers
}

/** Declares the pickers of a folder, by the names of their pages. */
export const definePickers = (pickers: Pickers): DeclaredPickers => ({
  pickers,
  names: Object.keys(pickers),
  async page(name) {
    const declared = pickers[name]
    if (!declared) return undefined
    const [{ default: View }, picker] = await Promise.all([
      import('./list/PickerPage.vue'),
      typeof declared === 'function' ? declared() : declared,
    ])
    return () => h(View, { picker })
  },
})
/** Checks a picker against the records that it lists. */
export const picker = <T extends { id: Id }>(declared: Picker<T>): AnyPicker => declared

/**
 * What the list of a family shows of its records, without how far their approval is: most pickers offer approved ones.
 */
function listed({ api, marking, card, computed, list }: AnyFamily) {
  const { badge, ...plain } = card ?? { rows: [] }
  return {
    url: `${api}/list`,
    card:
      badge && 'field' in badge && badge.field === 'approve_status'
        ? plain
        : { ...plain, ...(badge && { badge }) },
    search: list?.search ?? marking,
    ...(computed && { computed }),
  } satisfies Partial<AnyPicker>
}

/** A picker for the records of a declared type. It says only what differs from their list. */
export const pickerOf =
  <T extends Filed>(
    load: () => Promise<{ default: RecordFamily<T> }>,
    own: Pick<Picker<NoInfer<T>>, 'title'> & Partial<Picker<NoInfer<T>>>,
  ) =>
  async (): Promise<AnyPicker> => {
    const { family } = (await load()).default
    return { ...listed(family), ...own, fields: { ...family.fields, ...own.fields } }
  }

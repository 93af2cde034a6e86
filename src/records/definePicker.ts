import { h } from 'vue'
import type { QueryInput } from '@/platform/pages'
import type { Route } from '@/utils/pageTable'
import type { Declared, RecordFamily } from './defineRecord'
import type { AnyFamily, Card } from './family'
import type { Fields, OwnFields } from './fields'
import type { AnyRecord, Filed, Id, Query } from './record'
import type { RecordType } from './recordTypePages'

/** The query of the page. */
type Given = Readonly<Record<string, string>>
export type ByQuery<V> = V | ((given: Given) => V)

/** A page that lists records of one kind and answers with those that the user selects. */
export interface Picker<T extends { id: Id }> {
  title: ByQuery<string>
  /** The call that lists the records. */
  url: ByQuery<string>
  /** The user can select several records, unless the opener wants one. Default: only if the opener wants several. */
  several?: true
  /** For single choices: shows 已选择： before the name of the selected record. */
  announces?: true
  /** Default title: the field with the name of a record (`shown` in `pickerTable`). */
  card: ByQuery<Card<T>>
  fields?: Fields<T>
  /** Fields that are computed for every fetched record. */
  computed?: AnyFamily['computed']

  /** The record type whose search settings are used, or search fields declared here. */
  search?: string | OwnFields<T> | undefined
  /** Search fields of that type to leave out. */
  without?: readonly string[]
  /** Sends the filter next to `page` instead of in `search_field`, and no sort order. */
  flat?: true
  /** Start values of the search. Those without a search field apply to every search. */
  preset?: (given: Given) => Query
  /** Applied to every search. Overrides what the user enters. Undefined values are left out. */
  filter?: Query | ((given: Given) => Query)
  /** A filter that the user can change. Not applied if the picker opens from a search, which may be for old records. */
  offers?: Query
  /** Sent with every search, next to the filter. Overrides the default parameters, such as `page`. */
  body?: Query

  /** The form to open for the selected record, if the picker was opened with `routetype` "approve". */
  starts?: {
    opens: Route
    query: (record: T) => QueryInput
    /** Only if the picker was opened with this `marking`. */
    marking?: RecordType
  }
}
export type AnyPicker = Picker<AnyRecord>

type Pickers = Readonly<Record<string, AnyPicker | (() => Promise<AnyPicker>)>>

export interface DeclaredPickers extends Declared {
  pickers: Pickers
}

/** Declares the pickers of a folder, by page name. */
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
/** Lets the compiler check a picker against the type of its records. */
export const picker = <T extends { id: Id }>(declared: Picker<T>): AnyPicker => declared

/** What a picker takes from a family's list. No approval badge, since most pickers offer only approved records. */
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

/** A picker for the records of a declared type. `own` has only what differs from their list. */
export const pickerOf =
  <T extends Filed>(
    load: () => Promise<{ default: RecordFamily<T> }>,
    own: Pick<Picker<NoInfer<T>>, 'title'> & Partial<Picker<NoInfer<T>>>,
  ) =>
  async (): Promise<AnyPicker> => {
    const { family } = (await load()).default
    return { ...listed(family), ...own, fields: { ...family.fields, ...own.fields } }
  }

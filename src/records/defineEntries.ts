import { h } from 'vue'
import type { Entry } from './actions'
import type { ByQuery } from './definePicker'
import type { Declared } from './defineRecord'
import type { Start } from './family'
import type { Line, Lines } from './lines'
import type { AnyRecord, Key } from './record'

/** An entry on a separate page, about the record whose `id` is in the query. */
export interface PageEntry<T> extends Entry<T> {
  title: string
  /** Fetches the record, and fills the fields and lines from it. Default: nothing is fetched. */
  starts?: Start<T>
  /** Lines that are entered with the fields, and sent under these names. */
  lines?: { readonly [F in Key<T>]?: Lines<T, Line<T[F]>> }
  /** How many pages a save goes back. Default: 1. */
  back?: number
}

type Entries<T> = Readonly<Record<string, ByQuery<PageEntry<T>>>>
export interface DeclaredEntries extends Declared {
  entries: Entries<AnyRecord>
}

/** Declares the pages of a folder that ask for something about a record, by page name. */
export const defineEntries = <T = AnyRecord>(entries: Entries<T>): DeclaredEntries => ({
  entries: entries as Entries<AnyRecord>,
  names: Object.keys(entries),
  async page(name) {
    const entry = entries[name]
    if (!entry) return undefined
    const { default: View } = await import('./form/EntryPage.vue')
    return () => h(View, { entry })
  },
})

import { h } from 'vue'
import type { Choice } from '@/forms/types'
import { enableStatusLabels, optionsOf } from '@/utils/labels'
import type { Declared } from './defineRecord'
import type { AnyOwnField } from './fields'
import type { AnyRecord, Id, Query } from './record'

/** A page that keeps the entries of a dictionary. */
export interface Dictionary {
  title: string
  /** The path of its calls. */
  api: string
  /** Entries stand below each other. A tap on one edits it, and where it stands. */
  tree?: true
  /** 状态 is marked as required. */
  needsStatus?: true
  /**
   * An entry is read from the list when it is edited. The list doesn't tell what is in use: the server says so to
   * whoever deletes it.
   */
  listed?: true
  /** What a new entry holds beside its fields. Default: `wight` 0. */
  blank?: Query
  /** What the list is asked for beside its page. */
  body?: Query
  /** The fields of an entry, in the order of the form. Default: the usual ones. */
  fields?: (usual: Record<'name' | 'status' | 'remark', AnyOwnField>) => EntryFields
}
type EntryFields = Readonly<Record<string, AnyOwnField>>

export const entryFields = ({
  title,
  fields = usual => usual,
  needsStatus,
}: Pick<Dictionary, 'title' | 'fields' | 'needsStatus'>): EntryFields =>
  fields({
    name: { title: `${title}名称`, required: true },
    status: {
      title: '状态',
      kind: 'radio',
      options: optionsOf(enableStatusLabels),
      value: 1,
      ...(needsStatus && { required: true }),
    },
    remark: { title: '备注', kind: 'textarea' },
  })

/** Where an entry can stand: below any other that is not below itself. */
export const placesFor = (entries: readonly AnyRecord[], id: Id): Choice[] =>
  entries
    .filter(entry => entry.id !== id)
    .map(entry => {
      const children = placesFor(entry.children ?? [], id)
      return { label: entry.name, value: entry.id, ...(children.length > 0 && { children }) }
    })

export interface DeclaredDictionary extends Declared {
  dictionary: Dictionary
}

export const defineDictionary = (dictionary: Dictionary): DeclaredDictionary => ({
  dictionary,
  names: ['index'],
  async page(name) {
    if (name !== 'index') return undefined
    const { default: View } = await import('./list/DictionaryPage.vue')
    return () => h(View, { dictionary })
  },
})

import { h } from 'vue'
import type { Choice } from '@/forms/types'
import { enableStatusLabels, optionsOf } from '@/utils/labels'
import type { Declared } from './defineRecord'
import type { AnyOwnField } from './fields'
import type { AnyRecord, Id, Query } from './record'

/** A page that lists and edits the entries of a dictionary. */
export interface Dictionary {
  title: string
  /** Base path of its API calls. */
  api: string
  /** The entries form a tree. The user taps one to edit it, or to move it below another. */
  tree?: true
  /** 状态 is marked as required. */
  needsStatus?: true
  /**
   * Reads an entry from the list to edit it, instead of calling `look`. The list doesn't tell which entries are in use,
   * so the page offers to delete any of them, and the server may refuse.
   */
  listed?: true
  /** Further values of a new entry, besides its fields and `wight` 0. An edit sends them as they are stored. */
  blank?: Query
  /** Additional parameters of the list call. */
  body?: Query
  /** The fields of an entry, in the order of the form. Default: name, status and remark. */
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

/** The possible parents of an entry: all entries but itself and those below it. */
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

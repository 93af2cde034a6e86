import { type Component, h } from 'vue'
import type { AnyFamily, Family, Filed } from './family'
import { recordTypePages } from './recordTypePages'

/** What a file of declarations exports: something that knows its pages by their names. */
export interface Declared {
  marking?: string | undefined
  /** The names of its pages. */
  names: readonly string[]
  page(name: string, folder: string): Promise<Component | undefined> | undefined
  /** The page of one record, for types that have none of their own. */
  detail?(folder: string): Promise<Component> | undefined
}
export interface RecordFamily extends Declared {
  family: AnyFamily
}

const views = {
  list: () => import('./RecordList.vue'),
  form: () => import('./RecordForm.vue'),
  detail: () => import('./RecordDetail.vue'),
}

export function defineRecord<T extends Filed>(declared: Family<T>): RecordFamily {
  const family: AnyFamily = declared
  const { list = 'index', form = 'form', detail = 'look' } = family.pages ?? {}
  const pages: Record<string, keyof typeof views> = {
    ...(family.card && { [list]: 'list' }),
    ...((family.card || family.form) && { [form]: 'form' }),
    [detail]: 'detail',
  }

  const open = async (view: keyof typeof views, folder: string) => {
    const { default: View }: { default: Component } = await views[view]()
    return () => h(View, { family, folder })
  }

  return {
    marking: family.marking,
    family,
    names: Object.keys(pages),
    page: (name, folder) => pages[name] && open(pages[name], folder),
    detail: folder => open('detail', folder),
  }
}

/**
 * The route of a page of a family. The two detail pages that serve all types stand in a folder of their own; a type can
 * still have a page of such a name.
 */
export function routeOf({ marking, pages }: AnyFamily, folder: string, page: 'form' | 'detail') {
  const name = pages?.[page] ?? (page === 'form' ? 'form' : 'look')
  const own = `${folder}/${name}`
  const isCommon = name.endsWith('detail') && !(marking && recordTypePages[marking].path === own)
  return isCommon ? `subPages/pages/detail/${name}` : own
}

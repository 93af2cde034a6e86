import { type Component, h } from 'vue'
import { loadOnce } from '@/utils/loadOnce'
import type { Route } from '@/utils/pageTable'
import type { AnyFamily, Family } from './family'
import type { AnyRecord, Filed } from './record'
import { pageOfType } from './recordTypePages'

/** What a file of declarations exports: something that knows its pages by their names. */
export interface Declared {
  marking?: string | undefined
  /** The names of its pages. */
  names: readonly string[]
  page(name: string, folder: string): Promise<Component | undefined> | undefined
  /** The page of one record, for types that have none of their own. */
  detail?(folder: string): Promise<Component> | undefined
}
export interface RecordFamily<T = AnyRecord> extends Declared {
  family: AnyFamily
  /** Never there: it tells the compiler what the records hold. */
  record?: T
}

const views = {
  list: loadOnce(() => import('./list/RecordList.vue')),
  form: loadOnce(() => import('./form/RecordForm.vue')),
  detail: loadOnce(() => import('./detail/RecordDetail.vue')),
}

export function defineRecord<T extends Filed>(declared: Family<T>): RecordFamily<T> {
  const family: AnyFamily = declared
  const { list = 'index', form = 'form', detail = ownDetail(family) } = family.pages ?? {}
  const pages: Record<string, keyof typeof views> = {
    ...(family.card && list && { [list]: 'list' }),
    ...((family.form || (family.card && !family.list?.readOnly)) && { [form]: 'form' }),
    ...(detail && { [detail]: 'detail' }),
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

/** The name of a detail page, unless the type shares the page of others. */
function ownDetail({ marking }: AnyFamily) {
  const { path, folder } = pageOfType(marking) ?? {}
  return folder ? undefined : path?.split('/').at(-1) || 'look'
}

/** The route of a page of a family. Its records open where those of its type do, unless it has a page for that. */
export function routeOf({ marking, pages }: AnyFamily, folder: string, page: 'form' | 'detail') {
  const path = page === 'detail' && !pages?.detail && pageOfType(marking)?.path
  const { form = 'form', detail = 'look' } = pages ?? {}
  // A test over all declarations knows whether it is there.
  return path || (`${folder}/${{ form, detail }[page]}` as Route)
}

/** The list page of a family, if it has one; `route` is that of its form. */
export function listOf({ marking, card, pages = {} }: AnyFamily, route: string) {
  const { list = card && 'index' } = pages
  const { path, folder = (path || route).replace(/\/[^/]*$/, '') } = pageOfType(marking) ?? {}
  return list && (`${folder}/${list}` as Route)
}

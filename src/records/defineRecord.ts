import { type Component, h } from 'vue'
import { loadOnce } from '@/utils/loadOnce'
import type { Route } from '@/utils/pageTable'
import type { AnyFamily, Family } from './family'
import type { AnyRecord, Filed } from './record'
import { pageOfType } from './recordTypePages'

/** What a file with declarations exports: its pages, by name. */
export interface Declared {
  marking?: string | undefined
  /** The names of its pages. */
  names: readonly string[]
  page(name: string, folder: string): Promise<Component | undefined> | undefined
  /** The detail page, for record types that share a route (see `recordTypePages`). */
  detail?(folder: string): Promise<Component> | undefined
}
export interface RecordFamily<T = AnyRecord> extends Declared {
  family: AnyFamily
  /** Never set: it only tells the compiler the type of the records. */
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

/** The name of the type's detail page, unless it shares the route of other types. */
function ownDetail({ marking }: AnyFamily) {
  const { path, folder } = pageOfType(marking) ?? {}
  return folder ? undefined : path?.split('/').at(-1) || 'look'
}

/** The route of a family's form or detail page. Default for the latter: the route in `recordTypePages`. */
export function routeOf({ marking, pages }: AnyFamily, folder: string, page: 'form' | 'detail') {
  const path = page === 'detail' && !pages?.detail && pageOfType(marking)?.path
  const { form = 'form', detail = 'look' } = pages ?? {}
  // A test checks that this route exists for every declaration.
  return path || (`${folder}/${{ form, detail }[page]}` as Route)
}

/** The list page of a family, if it has one; `route` is that of its form. */
export function listOf({ marking, card, pages = {} }: AnyFamily, route: string) {
  const { list = card && 'index' } = pages
  const { path, folder = (path || route).replace(/\/[^/]*$/, '') } = pageOfType(marking) ?? {}
  return list && (`${folder}/${list}` as Route)
}

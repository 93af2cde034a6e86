import { type Component, h } from 'vue'
import PageProblem from '@/components/PageProblem.vue'
import type { Query } from '@/platform/pages'
import type { Declared } from '@/records/defineRecord'
import { pageOfType } from '@/records/recordTypePages'

type Load<T> = () => Promise<T>
type Page = { default: Component }

/*
 * This file is loaded after the start, because it grows with the number of pages. The page of a route is the `.vue`
 * file at that path, or declared in the `.ts` file named after its folder. Capitalised files are parts of pages. The
 * pages that are loaded at the start are excluded.
 */
const pages: Record<string, Load<Page>> = import.meta.glob<Page>([
  './**/[a-z]*.vue',
  '!./pages/{info-page,login/index,tabbar/home}.vue',
])
const declarations = import.meta.glob<Record<string, Partial<Declared>>>([
  './*/pages/**/*.ts',
  '!./**/*.{test,trial}.ts',
])

const declared = async (folder: string) => Object.values((await declarations[`./${folder}.ts`]?.()) ?? {})

export async function findPage(route: string, { marking }: Query): Promise<Component | undefined> {
  const page = pages[`./${route}.vue`]
  if (page) return (await page()).default
  if (/^subPages\/pages\/detail\/(examine-)?detail$/.test(route)) return findDetail(marking)
  const cut = route.lastIndexOf('/')
  const folder = route.slice(0, cut)
  for (const entry of await declared(folder)) {
    const found = await entry.page?.(route.slice(cut + 1), folder)
    if (found) return found
  }
}

/** The detail pages for records of several types, drawn from the declaration of the type. */
async function findDetail(marking = '') {
  const { path = '', folder = path.replace(/\/[^/]*$/, '') } = pageOfType(marking) ?? {}
  const family = (await declared(folder)).find(entry => entry.marking === marking)
  return family?.detail?.(folder) ?? (() => h(PageProblem, { text: '获取详情失败' }))
}

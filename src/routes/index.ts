import type { Component } from 'vue'

type Load<T> = () => Promise<T>
type Page = { default: Component }
/** A family of record pages, declared in one file. */
type Family = { pages: Readonly<Record<string, Component>> }

/*
 * Loaded after the start, because it grows with the number of pages. A page is the file of its route, or one of
 * the pages that the file named after its folder declares. Capitalised files are parts of pages.
 */
const pages: Record<string, Load<Page>> = import.meta.glob<Page>('./**/[a-z]*.vue')
const families: Record<string, Load<Family>> = import.meta.glob<Family>('./*/pages/**/*.ts')

export async function findPage(route: string): Promise<Component | undefined> {
  const page = pages[`./${route}.vue`]
  if (page) return (await page()).default
  const cut = route.lastIndexOf('/')
  const family = families[`./${route.slice(0, cut)}.ts`]
  return family && (await family()).pages[route.slice(cut + 1)]
}

import { basics, reports } from './menu/basics'
import type { Chapter, Entry, Section } from './menu/chapter'
import { finance, funds, tender } from './menu/money'
import { certificates, office, staff } from './menu/office'
import { contracts, labour, materials, projects, site } from './menu/projects'

/** A node of the third level: one page of a module, with its rights. */
interface Tile {
  title: string
  /** The page that it opens, with a query if the page serves several tiles. Empty: the workbench doesn't show it. */
  route: string
  icon: string
  /** The permission to open it. */
  right: string
  /** The record type of its page. Each type is in the tree only once. */
  marking?: string
  /** The permissions of its buttons, such as "tender/project/add". */
  buttons: readonly string[]
}
interface Module {
  path: string
  tiles: readonly Tile[]
}
interface Group {
  title: string
  modules: readonly Module[]
}

const chapters: readonly Chapter[] = [
  projects,
  contracts,
  materials,
  site,
  labour,
  tender,
  finance,
  funds,
  staff,
  office,
  certificates,
  basics,
  reports,
]

/** The complete menu, grouped as in the workbench. */
export const menu: readonly Group[] = chapters.map(({ title, name, sections }) => ({
  title,
  modules: sections.map(section => ({
    path: section.path,
    tiles: section.entries.map(entry => tile(entry, section, name)),
  })),
}))

function tile(entry: Entry, { path, folder }: Section, group: string): Tile {
  const {
    title,
    name,
    icon,
    page = `${name}/index`,
    marking,
    buttons = marking ? ['add', 'edit'] : [],
  } = entry
  const right = `${path}/${name}`
  return {
    title,
    route: icon ? `${folder}/${page}` : '',
    icon: icon ? `/static/menu/${group}-${icon}.png` : '',
    right,
    ...(marking && { marking }),
    buttons: buttons.map(button => (button.includes('/') ? button : `${right}/${button}`)),
  }
}

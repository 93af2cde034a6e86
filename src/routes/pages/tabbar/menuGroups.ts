import type { MenuNode } from '@/store/menu'

interface MenuGroup {
  id: number
  title: string
  /** The modules of the group that have a page. */
  initChildren: MenuNode[]
}

/** The menu has three levels: a group, its areas, which the workbench doesn't name, and their modules. */
export const menuGroups = (menu: readonly MenuNode[]): MenuGroup[] =>
  menu.map(({ id, title, children }) => ({
    id,
    title,
    initChildren: (children ?? [])
      .filter(area => area.path && area.path !== 'statement/project')
      .flatMap(area => area.children ?? [])
      .filter(module => module.app_path && module.extend === 'none'),
  }))

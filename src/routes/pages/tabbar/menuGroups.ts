import { asRoute } from '@/platform/pages'
import type { MenuNode } from '@/store/menu'

/** The menu has three levels: groups, areas and modules. The workbench shows the modules without their areas. */
export const menuGroups = (menu: readonly MenuNode[]) =>
  menu.map(({ id, title, children }) => ({
    id,
    title,
    modules: (children ?? [])
      .filter(area => area.path && area.path !== 'statement/project')
      .flatMap(area => area.children ?? [])
      .filter(module => module.app_path && module.extend === 'none')
      .map(({ title, app_icon, app_path }) => ({ title, icon: app_icon, opens: asRoute(app_path) })),
  }))

import { defineStore } from 'pinia'
import { ref } from 'vue'
import { listMenus } from '@/api'
import { getButtonAuthCache, getMenuCache, getToken, storage } from '@/platform/storage'

/** A node of the menu tree; also an entry of the flat list of button permissions. */
export interface MenuNode {
  id: number
  /** The name of the permission, such as "projectManagement/projectList/add". */
  name: string
  title: string
  path: string
  /** The page that the node opens. */
  app_path: string
  app_icon: string
  /** "none" on the nodes that the workbench shows. */
  extend: string
  /** The record type of the node. */
  marking: string
  is_approval: number
  children?: MenuNode[]
}

/** Whether the menu has been fetched. Without it, the workbench is empty, and no record seems to need approval. */
export const isMenuKnown = () => localStorage.getItem('menu') !== null
/** Whether the button permissions have been fetched. Without them, buttons that need a right are missing. */
export const areRightsKnown = () => localStorage.getItem('buttonAuth') !== null

/** The nodes that the user may see. Undefined if another user has signed in before they arrived. */
async function fetchNodes(asked: object): Promise<MenuNode[] | undefined> {
  const token = getToken()
  const { data } = await listMenus({ type: 'pc', status: 1, is_approval: '', is_form_set: '', ...asked })
  if (token === getToken()) return data.pc.filter((node: MenuNode) => node.name !== 'auth')
}

export const useMenuStore = defineStore('menu', () => {
  const menuList = ref<MenuNode[]>(getMenuCache() || [])
  const buttonAuthList = ref<MenuNode[]>(getButtonAuthCache() || [])

  async function getMenuListAction() {
    const nodes = await fetchNodes({ structure: 0, is_menu: 1 })
    if (nodes) {
      menuList.value = nodes
      storage.set('menu', nodes)
      void getButtonPermissionAction()
    }
    return menuList.value
  }

  async function getButtonPermissionAction() {
    const nodes = await fetchNodes({ structure: 1, is_menu: 0 }).catch(() => undefined)
    if (!nodes) return
    buttonAuthList.value = nodes
    storage.set('buttonAuth', nodes)
  }

  return { menuList, buttonAuthList, getMenuListAction, getButtonPermissionAction }
})

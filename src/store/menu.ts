import { defineStore } from 'pinia'
import { ref } from 'vue'
import { listMenus } from '@/api'
import { getButtonAuthCache, getMenuCache, storage } from '@/platform/storage'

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

const withoutAuth = (nodes: MenuNode[]) => nodes.filter(node => node.name !== 'auth')
const everyNode = { type: 'pc', status: 1, is_approval: '', is_form_set: '' }

export const useMenuStore = defineStore('menu', () => {
  const menuList = ref<MenuNode[]>(getMenuCache() || [])
  const buttonAuthList = ref<MenuNode[]>(getButtonAuthCache() || [])

  async function getMenuListAction() {
    const { data } = await listMenus({ ...everyNode, structure: 0, is_menu: 1 })
    menuList.value = withoutAuth(data.pc)
    storage.set('menu', menuList.value)
    void getButtonPermissionAction()
    return menuList.value
  }

  async function getButtonPermissionAction() {
    try {
      const { data } = await listMenus({ ...everyNode, structure: 1, is_menu: 0 })
      buttonAuthList.value = withoutAuth(data.pc)
      storage.set('buttonAuth', buttonAuthList.value)
    } catch {
      // The earlier permissions stay.
    }
  }

  return { menuList, buttonAuthList, getMenuListAction, getButtonPermissionAction }
})

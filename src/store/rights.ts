import { shallowRef } from 'vue'
import { onStored, storage } from '@/platform/storage'
import { flattenTree } from '@/utils/trees'
import type { MenuNode } from './menu'

/*
 * What the signed-in user may do, as the server said at sign-in. The answers hide buttons; the server itself
 * refuses what is not allowed.
 */

/** Rights may arrive after the page that asks for them has opened: what was drawn by them is drawn anew. */
const arrivals = shallowRef(0)
onStored(key => {
  if (key === 'menu' || key === 'buttonAuth') arrivals.value++
})
/** What is made of stored nodes is kept, because lists ask for every row. */
function kept(key: string, make: (nodes: MenuNode[]) => MenuNode[]) {
  let lastText: string | null | undefined
  let made: MenuNode[] = []
  return () => {
    void arrivals.value
    const text = localStorage.getItem(key)
    if (text !== lastText) made = make(storage.get(key) || [])
    lastText = text
    return made
  }
}
const buttons = kept('buttonAuth', nodes => nodes)
const menu = kept('menu', flattenTree)

/** Whether one right is granted, by a button or anywhere in the menu. */
export const hasPermission = (name: string) => [...buttons(), ...menu()].some(node => node.name === name)

/**
 * The rights of a page, by the last word of their keys. Who may delete may do so everywhere: "allDel". They are looked up
 * when they are read, since they may arrive after the page has opened.
 */
export function usePermission(keys: readonly string[]) {
  const isHeld = (name: string) => buttons().some(button => button.name === name)
  const granted = (action: string) =>
    keys.some(key => key.split('/').at(-1) === action && isHeld(action === 'del' ? 'allDel' : key))
  return {
    get hasAddPermission() {
      return granted('add')
    },
    get hasEditPermission() {
      return granted('edit')
    },
    get hasDeletePermission() {
      return granted('del') || granted('allDel')
    },
    get hasStatePermission() {
      return granted('state')
    },
    get hasOtherPermission() {
      return granted('other')
    },
  }
}

/** Whether records of a type go through approval. Of several menu nodes of the type the last one decides. */
export function useHasFooterPermission(marking: string) {
  const nodes = menu().filter(node => node.marking === marking)
  return { hasApprovePermission: Boolean(nodes.at(-1)?.is_approval) }
}

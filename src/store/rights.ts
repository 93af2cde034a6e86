import { shallowRef } from 'vue'
import { onStored, storage } from '@/platform/storage'
import { flattenTree } from '@/utils/trees'
import type { MenuNode } from './menu'

/*
 * What the signed-in user may do, as the server last said. This only hides buttons: the server itself refuses what
 * isn't allowed.
 */

/** Counts how often rights were stored. This redraws pages that were opened before their rights arrived. */
const arrivals = shallowRef(0)
onStored(key => {
  if (key === 'menu' || key === 'buttonAuth') arrivals.value++
})
/** Caches what `make` gives for the stored nodes, because lists check rights for every row. */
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
 * The rights of a page, by the last word of their keys. Deleting needs the same right everywhere: "allDel". Rights are
 * looked up whenever they are read, since they may arrive after the page has opened.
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

/** Whether records of a type go through approval. If several menu nodes have this type, the last one decides. */
export function useHasFooterPermission(marking: string) {
  const nodes = menu().filter(node => node.marking === marking)
  return { hasApprovePermission: Boolean(nodes.at(-1)?.is_approval) }
}

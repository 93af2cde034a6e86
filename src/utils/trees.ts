/* The server's trees: organisation, departments, dictionaries, menus. A leaf has no `children`. */

type Id = number | string
interface Branch<T> {
  children?: T[] | null | undefined
}

interface TreeOption {
  label: string
  text: string
  value: string
  children?: TreeOption[]
}

/** Makes the options of pickers and cascaders. */
export function setPidOptions(
  // biome-ignore lint/suspicious/noExplicitAny: the caller names the fields to read
  nodes: readonly Record<string, any>[],
  labelField = 'name',
  valueField = 'id',
): TreeOption[] {
  return nodes.map(node => ({
    label: node[labelField],
    text: node[labelField],
    value: String(node[valueField]),
    ...(node.children && { children: setPidOptions(node.children, labelField, valueField) }),
  }))
}

type TreeSelectNode<T> = Omit<T, 'children'> & {
  label: string
  value: Id
  is_children: boolean
  open?: boolean
  children?: TreeSelectNode<T>[]
}

/** Makes the nodes of a collapsible tree. All branches start closed. */
export function toTreeSelectOptions<T extends Branch<T> & { id: Id; name: string }>(
  nodes: readonly T[],
): TreeSelectNode<T>[] {
  return nodes.map(({ children, ...node }) => ({
    ...node,
    label: node.name,
    value: node.id,
    is_children: Boolean(children),
    ...(children && { open: false, children: toTreeSelectOptions(children) }),
  }))
}

/** Every node, parents before their children. Writes the parent's id into each child as `parentId`. */
export function flattenTree<T extends Branch<T> & { id?: Id; parentId?: Id }>(
  nodes: readonly T[],
  parentId?: Id,
): T[] {
  return nodes.flatMap(node => {
    if (parentId !== undefined) node.parentId = parentId
    return [node, ...flattenTree(node.children ?? [], node.id)]
  })
}

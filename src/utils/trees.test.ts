import { expect, test } from 'vitest'
import { flattenTree, setPidOptions, toTreeSelectOptions } from './trees'

interface Firm {
  id: number
  name: string
  code: string
  parentId?: number | string
  children?: Firm[] | null
}
const firms = (): Firm[] => [
  {
    id: 1,
    name: '总公司',
    code: 'A',
    children: [{ id: 2, name: '一分公司', code: 'B', children: [{ id: 3, name: '一队', code: 'C' }] }],
  },
  { id: 4, name: '二公司', code: 'D', children: [] },
  { id: 5, name: '三公司', code: 'E', children: null },
]

test('options have texts as values, and `children` only where the server sent them', () => {
  const leaf = { label: '一队', text: '一队', value: '3' }
  const branch = { label: '一分公司', text: '一分公司', value: '2', children: [leaf] }
  expect(setPidOptions(firms())).toStrictEqual([
    { label: '总公司', text: '总公司', value: '1', children: [branch] },
    { label: '二公司', text: '二公司', value: '4', children: [] },
    { label: '三公司', text: '三公司', value: '5' },
  ])
  expect(setPidOptions(firms(), 'code', 'name')[0]?.children?.[0]).toMatchObject({
    label: 'B',
    value: '一分公司',
  })
})

test('a collapsible tree keeps the fields of its nodes', () => {
  const [first, second, third] = toTreeSelectOptions(firms())
  expect(first).toMatchObject({ id: 1, code: 'A', label: '总公司', value: 1, is_children: true, open: false })
  expect(first?.children?.[0]?.children?.[0]).toMatchObject({ code: 'C', value: 3, is_children: false })
  expect(second).toMatchObject({ is_children: true, children: [] })
  expect(third).not.toHaveProperty('open')
})

test('a flattened tree has parents before their children, which get their `parentId`', () => {
  const nodes = flattenTree(firms())
  expect(nodes.map(({ id, parentId }) => [id, parentId])).toEqual([
    [1, undefined],
    [2, 1],
    [3, 2],
    [4, undefined],
    [5, undefined],
  ])
})

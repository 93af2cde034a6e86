import { expect, test } from 'vitest'
import { type ApprovalNode, approvalCycles, approvalNodes, type ProcessNode } from './flow'

test.each([
  ['', ''],
  ['-1 0 0', '-1 0 0'],
  ['-1 0 1', '-1 0 1'],
  ['-1 1 -1 0 1 -1', '-1 1 | -1 0 1 | -1'],
  ['-1 1 1', '-1 1 | 1'],
])('the nodes %j are grouped into the cycles %j', (nodes, cycles) => {
  const flow = nodes.split(' ').filter(Boolean)
  const grouped = approvalCycles(flow.map(is_over => ({ is_over: Number(is_over) }) as ApprovalNode))
  expect(grouped.map(cycle => cycle.map(node => node.is_over).join(' ')).join(' | ')).toBe(cycles)
})

test('approvalNodes copies the nodes of the record and fills in missing lists', () => {
  const bare = { type: 'everyday_pay', process_id: 5, process_key: 'a' } as ProcessNode
  const commented = {
    ...bare,
    approve_discuss: { total: 0, list: [] },
    to_admin_info: [{ username: '张伟' }],
  }
  const record = { firm_id: 9, process_node: [bare, commented] }
  const before = structuredClone(record)

  for (const node of approvalNodes(record)) {
    node.markShow = true
    node.to_admin.pop()
    node.approve_discuss.total++
    node.approve_discuss.list.push({ remark: '好', createtime: '' })
    expect(node).toMatchObject({ firm_id: 9, from_admin_info: [], attachment_list: [] })
  }
  expect(record).toEqual(before)
  expect(approvalNodes({ firm_id: 9, process_node: [] })).toEqual([])
})

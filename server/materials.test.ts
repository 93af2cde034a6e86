// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from './define'
import { startTrial } from './trial'

const trial = await startTrial()
const staff = await trial.as('staff')
const first = async (path: string, filter: object): Promise<number> =>
  (await staff(path, filter)).data.list[0].id
const project = await first('/project/project/list', { project_name: '临江新城三期安置房' })
const steel = await first('/basics/material/list', { name: '螺纹钢' })

/** Keeps a record, submits it and has it approved by everybody whose turn it is. */
async function approved(type: string, path: string, record: Data) {
  const { id } = (await staff(`${path}/add`, { ...record, approve_status: 1 })).data
  for (const account of ['manager', 'director']) {
    const approver = await trial.as(account)
    await approver('/system/process/approve', { type, process_id: id, approve_status: 99 })
  }
  return id
}
const document = (kind: string, line: Data): [string, string, Data] => [
  `material_${kind}`,
  `/project/material/${kind}`,
  { project_id: project, item: [{ material_id: steel, name: '螺纹钢', ...line }] },
]

test('what is planned, requested and in stock follows from approved documents', async () => {
  const figures = async () => {
    const { list } = (await staff('/basics/material/list', { project_id: project, name: '螺纹钢' })).data
    const { total_plan, total_brauch, total_stock_count } = list[0]
    return [total_plan, total_brauch, total_stock_count]
  }
  const [plan, brauch, stock] = await figures()
  await staff('/project/material/plan/add', document('plan', { plan_count: 1000 })[2])
  expect(await figures()).toEqual([plan, brauch, stock])

  await approved(...document('plan', { plan_count: '0.1' }))
  await approved(...document('brauch', { brauch_count: 5 }))
  await approved(...document('initial', { initial_count: 7 }))
  expect(await figures()).toEqual([plan + 0.1, brauch + 5, stock + 7])

  const { list } = (await staff('/project/material/plan/item/list', { id: project, name: '螺纹' })).data
  expect(list[0]).toMatchObject({ plan_count: '0.1', total_brauch: brauch + 5, total_stock_count: stock + 7 })
  expect(list.every((line: Data) => line.plan_count !== 1000)).toBe(true)
})

test('the stock of a project is narrowed by what is there and what a requisition asks for', async () => {
  const names = async (filter: object) =>
    (await staff('/project/material/stock', { project_id: project, ...filter })).data.list.map(
      (row: Data) => row.name,
    )
  const there = await names({ exist_stock: 2 })
  expect(there).toEqual(expect.arrayContaining(['螺纹钢', '木方']))
  expect(await names({ exist_stock: 1 })).toContain('盘螺')
  expect(await names({ material_detail: '木方' })).toEqual(['木方'])
  const brauch_id = await approved(...document('brauch', { brauch_count: 1 }))
  expect(await names({ exist_stock: 2, brauch_id })).toEqual(['螺纹钢'])
})

test.each([
  [[1, 1], { standard_num: 2, not_standard_num: 0, inspect_status: 1 }],
  [['0', 1, 0], { standard_num: 1, not_standard_num: 2, inspect_status: 2 }],
  [[], { standard_num: 0, not_standard_num: 0, inspect_status: 1 }],
])('an inspection with the results %j knows what failed', async (results, expected) => {
  const item = results.map(inspect_result => ({ id: '', check_name: '检查', inspect_result }))
  const { id } = (await staff('/project/safety/inspect/add', { item, inspect_status: 3 })).data
  expect((await staff(`/project/safety/inspect/look/${id}`)).data).toMatchObject(expected)
})

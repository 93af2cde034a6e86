// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial()
const staff = await trial.as('staff')
const first = async (path: string, filter: object): Promise<number> =>
  (await staff(path, filter)).data.list[0].id
const project = await first('/project/project/list', { project_name: '临江新城三期安置房' })
const steel = await first('/basics/material/list', { name: '螺纹钢' })

const school = await first('/project/project/list', { project_name: '云溪区第二实验小学' })
const bolts = await first('/basics/material/list', { name: '膨胀螺栓' })

type Line = Data | readonly [material: number, line: Data]
/** Submits a document about materials with one line, for steel by default. Returns the answer. */
const submit = (kind: string, line: Line, more: Data = {}) => {
  const [material_id, values] = Array.isArray(line) ? line : [steel, line]
  const document = { project_id: project, ...more, item: [{ material_id, ...values }], approve_status: 1 }
  return staff(`/project/material/${kind}/add`, document)
}
const approve = (kind: string, id: number) => trial.approve(`material_${kind}`, id)
async function approved(kind: string, line: Line, more?: Data): Promise<number> {
  const { data, msg } = await submit(kind, line, more)
  expect(msg).toBe('操作成功')
  expect(await approve(kind, data.id)).toMatchObject({ code: 200 })
  return data.id
}
const look = async (kind: string, id: number) => (await staff(`/project/material/${kind}/look/${id}`)).data

test('what is planned, requested and in stock follows from approved documents', async () => {
  const figures = async () => {
    const { list } = (await staff('/basics/material/list', { project_id: project, name: '螺纹钢' })).data
    const { total_plan, total_brauch, total_stock_count } = list[0]
    return [total_plan, total_brauch, total_stock_count]
  }
  const [plan, brauch, stock] = await figures()
  await submit('plan', { plan_count: 1000 })
  expect(await figures()).toEqual([plan, brauch, stock])

  await approved('plan', { plan_count: '0.1' })
  await approved('brauch', { brauch_count: 5 })
  await approved('initial', { initial_count: 7 })
  expect(await figures()).toEqual([plan + 0.1, brauch + 5, stock + 7])

  const { list } = (await staff('/project/material/plan/item/list', { id: project, name: '螺纹' })).data
  expect(list[0]).toMatchObject({ plan_count: '0.1', total_brauch: brauch + 5, total_stock_count: stock + 7 })
  expect(list.every((line: Data) => line.plan_count !== 1000)).toBe(true)
})

test('the stock of a project can be filtered by availability, and shows what a requisition still needs', async () => {
  const names = async (filter: object) =>
    (await staff('/project/material/stock', { project_id: project, ...filter })).data.list.map(
      (row: Data) => row.name,
    )
  const there = await names({ exist_stock: 2 })
  expect(there).toEqual(expect.arrayContaining(['螺纹钢', '木方']))
  expect(await names({ exist_stock: 1 })).toContain('盘螺')
  expect(await names({ material_detail: '木方' })).toEqual(['木方'])
  const brauch_id = await approved('brauch', { brauch_count: 1 })
  const wanted = (await staff('/project/material/stock', { project_id: project, exist_stock: 2, brauch_id }))
    .data
  expect(wanted.list.map(({ name, residue_buy_count }: Data) => [name, residue_buy_count])).toEqual(
    there.map((name: string) => [name, name === '螺纹钢' ? 1 : '']),
  )
})

test('filters by company and category include everything below them', async () => {
  // The plan belongs to a subsidiary.
  const plan = await first('/project/material/plan/list', { plan_theme: '滨河路路基材料计划' })
  await approve('plan', plan)
  const { project_id } = await look('plan', plan)
  const type_id = await first('/basics/materials_type/list', { name: '主材' })
  const names = async (path: string, filter: object) =>
    (await staff(`/project/material/${path}`, filter)).data.list.map((line: Data) => line.name)
  expect(await names('report/plan', { project_id, firm_id: 1 })).toContain('中砂')
  expect(await names('plan/item/list', { id: project_id, type_id })).toContain('中砂')
})

test('materials are followed from the plan to the stock', async () => {
  const at = { project_id: school, supplier: await first('/basics/btype/list', {}) }
  const add = (kind: string, line: Data, more: Data = {}) => approved(kind, [bolts, line], { ...at, ...more })
  await add('plan', { plan_count: 100, plan_price: 2 })
  const brauch_id = await add('brauch', { brauch_count: 80 })
  const quoted = { supply_count: 80, enquiry_price: '1.85' }
  const enquiry = await add('enquiry', quoted, { brauch_id })
  expect(await look('enquiry', enquiry)).toMatchObject({ total_enquiry_money: '148.00' })
  const contrast = await staff('/project/material/enquiry/contrast', { ids: `${enquiry}` })
  expect(contrast.data).toMatchObject([[{ material_id: bolts, name: '膨胀螺栓', enquiry_price: '1.85' }]])

  const order = { source_bills_type: 2, source_bills_id: enquiry }
  const buy_id = await add('buy', { buy_count: 80, buy_price: '1.85' }, order)
  expect(await look('brauch', brauch_id)).toMatchObject({ buy_status: 1 })
  const put_id = await add('put', { put_count: '49.7', put_price: '1.85' }, { buy_id })
  expect(await look('buy', buy_id)).toMatchObject({ put_status: 0 })
  const second = await add('put', { put_count: '30.3', put_price: '1.85' }, { buy_id })
  expect(await look('buy', buy_id)).toMatchObject({ put_status: 1 })
  expect((await look('put', second)).item[0]).toMatchObject({ buy_count: 80, yet_put_count: 49.7 })

  const out_id = await add('out', { out_count: 20 }, { put_id })
  expect((await look('out', out_id)).item[0]).toMatchObject({
    before_stock_count: 80,
    later_stock_count: '60.00',
  })
  await add('refund_stock', { refund_stock_count: 5 }, { out_id })
  await add('refund_goods', { refund_goods_count: '9.7' }, { put_id })
  await add('clearing', { clearing_count: 30, clearing_price: '1.85' }, { put_id })
  expect(await look('put', put_id)).toMatchObject({ clearing_status: 0 })
  await add('clearing', { clearing_count: 10, clearing_price: '1.85' }, { put_id })
  expect(await look('put', put_id)).toMatchObject({ clearing_status: 1 })
  const count = await add('check', { later_stock_count: 55 })
  expect(await look('check', count)).toMatchObject({ check_loss: 1, check_flat: 0, check_result: '3' })
  const projects = { out_project_id: school, put_project_id: project }
  await add('allot', { allot_count: 15, allot_price: 2 }, projects)

  const { list } = (await staff('/project/material/stock', { material_detail: '膨胀螺栓' })).data
  expect(list.find(({ project_id }: Data) => project_id === project)).toMatchObject({ stock_count: 15 })
  expect(list.find(({ project_id }: Data) => project_id === school)).toMatchObject({
    ...{ plan_count: 100, brauch_count: 80, buy_count: 80, put_count: 80, out_count: 20 },
    ...{ refund_stock_count: 5, refund_goods_count: 9.7, clearing_count: 40, check_count: -0.3 },
    ...{ allot_out_count: 15, allot_put_count: 0, initial_count: 0, stock_count: 40 },
  })
})

test('enquiries are compared line by line, also where a supplier offers a material at two prices', async () => {
  const ask = async (...offers: [material_id: number, enquiry_price: number][]): Promise<number> => {
    const item = offers.map(([material_id, enquiry_price]) => ({ material_id, enquiry_price }))
    return (await staff('/project/material/enquiry/add', { project_id: project, item })).data.id
  }
  const enquiries = [await ask([bolts, 3], [steel, 3800], [bolts, 2]), await ask([steel, 3900], [bolts, 2.5])]
  const { data } = await staff('/project/material/enquiry/contrast', { ids: enquiries.join() })
  const prices = data.map((quotes: Data[]) => quotes.map(({ enquiry_price }) => enquiry_price))
  expect(prices).toEqual([
    [3, 2, 3800],
    [2.5, undefined, 3900],
  ])
})

test('a document that exceeds the stock is refused with the name of the material', async () => {
  const tiles = await first('/basics/material/list', { name: '盘螺' })
  const add = (kind: string, line: Data, more?: Data) => submit(kind, [tiles, line], more)
  const put_id = await approved('put', [tiles, { put_count: 10 }])
  const out_id = await approved('out', [tiles, { out_count: 4 }])
  const refused = [
    await add('out', { out_count: '6.1' }),
    await add('refund_goods', { refund_goods_count: 7 }, { put_id }),
    await add('refund_stock', { refund_stock_count: 5 }, { out_id }),
    await add('refund_stock', { refund_stock_count: 5 }),
    await add('clearing', { clearing_count: 11 }, { put_id }),
    await add('allot', { allot_count: 7 }, { out_project_id: project, put_project_id: school }),
    await add('out', { out_count: 0 }),
  ]
  expect(refused.map(({ code, msg }) => `${code} ${msg}`)).toEqual([
    '0 盘螺库存不足，还差0.1吨',
    '0 盘螺库存不足，还差1吨',
    '0 盘螺的累计退库数量5吨大于出库数量4吨',
    '0 盘螺的累计退库数量5吨大于出库数量4吨',
    '0 盘螺的累计结算数量11吨大于实际入库数量10吨',
    '0 盘螺库存不足，还差1吨',
    '0 第1行的数量必须大于0',
  ])

  // Both are within the stock as long as neither is approved.
  const [one, other] = [await add('out', { out_count: 4 }), await add('out', { out_count: 4 })]
  expect(await approve('out', one.data.id)).toMatchObject({ code: 200 })
  expect(await approve('out', other.data.id)).toMatchObject({ code: 0, msg: '盘螺库存不足，还差2吨' })
  expect(await look('out', other.data.id)).toMatchObject({ approve_status: 1 })
})

test('a line with a material that the chosen document lacks counts for the whole project', async () => {
  const gravel = await first('/basics/material/list', { name: '碎石' })
  const at = { project_id: school }
  await approved('buy', [gravel, { buy_count: 9 }], at)
  // Materials can arrive before their order is approved.
  const buy_id = (await submit('buy', [bolts, { buy_count: 5 }], at)).data.id
  const put = async (material: number) => {
    const id = await approved('put', [material, { put_count: 4 }], { ...at, buy_id })
    return { id, line: (await look('put', id)).item[0] }
  }
  const ordered = await put(bolts)
  expect(ordered.line).toMatchObject({ buy_count: 5, yet_put_count: 0 })
  expect((await put(gravel)).line).toMatchObject({ buy_count: 9, yet_put_count: 0 })

  const out_id = await approved('out', [bolts, { out_count: 1 }], at)
  await approved('out', [gravel, { out_count: 2 }], at)
  const back = await approved('refund_stock', [gravel, { refund_stock_count: 1 }], { ...at, out_id })
  expect((await look('refund_stock', back)).item[0]).toMatchObject({ out_count: 2 })
  await approved('refund_goods', [gravel, { refund_goods_count: 1 }], { ...at, put_id: ordered.id })
})

test('a stocktaking corrects the counted stock, even if materials move before it is saved and approved', async () => {
  const sand = await first('/basics/material/list', { name: '中砂' })
  const held = async () => {
    const { list } = (await staff('/project/material/stock', { material_detail: '中砂' })).data
    return list.find(({ project_id }: Data) => project_id === project)?.stock_count
  }
  await approved('initial', [sand, { initial_count: 10 }])
  await approved('out', [sand, { out_count: 2 }])
  const { data } = await submit('check', [sand, { before_stock_count: 10, later_stock_count: 8 }])
  // Lines that were chosen but not counted change nothing.
  await approved('check', [sand, { later_stock_count: 0, check_count: 0 }])
  const begun = await submit('check', [sand, { before_stock_count: 8, later_stock_count: 0, check_count: 0 }])
  await approved('out', [sand, { out_count: 1 }])
  expect(await held()).toBe(7)
  expect((await look('check', begun.data.id)).item[0]).toMatchObject({ before_stock_count: 7 })
  const counted = { before_stock_count: 10, check_count: '-2.00' }
  expect((await look('check', data.id)).item[0]).toMatchObject(counted)
  await approve('check', data.id)
  expect(await held()).toBe(5)
})

test.each([
  [[1, 1], { standard_num: 2, not_standard_num: 0, inspect_status: 1 }],
  [['0', 1, 0], { standard_num: 1, not_standard_num: 2, inspect_status: 2 }],
  [[], { standard_num: 0, not_standard_num: 0, inspect_status: 1 }],
])('an inspection with the results %j counts what failed', async (results, expected) => {
  const item = results.map(inspect_result => ({ id: '', check_name: '检查', inspect_result }))
  const { id } = (await staff('/project/safety/inspect/add', { item, inspect_status: 3 })).data
  expect((await staff(`/project/safety/inspect/look/${id}`)).data).toMatchObject(expected)
})

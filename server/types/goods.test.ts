// @vitest-environment node
import { expect, test } from 'vitest'
import { type Data, day } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['office_goods_put', 'office_goods_pull', 'car_apply'] })
const staff = await trial.as('staff')
const approvers = [await trial.as('manager'), await trial.as('director')]
const done = '操作成功'

/** Submits a record and returns its id. */
async function submit(path: string, record: object): Promise<number> {
  const { data, msg } = await staff(`/oawork/${path}/add`, { ...record, approve_status: 1 })
  expect(msg).toBe(done)
  return data.id
}
const refusal = async (path: string, record: object) =>
  (await staff(`/oawork/${path}/add`, { ...record, approve_status: 1 })).msg
/** Approves a record as each approver in turn, until one is refused. */
async function approve(type: string, process_id: number): Promise<string> {
  for (const approver of approvers) {
    const { msg } = await approver('/system/process/approve', { type, process_id, approve_status: 99 })
    if (![done, '该记录不在审批中'].includes(msg)) return msg
  }
  return done
}

const find = async (name: string): Promise<Data> =>
  (await staff('/oawork/goods/list', { search_field: { name } })).data.list[0]
const stock = async (name: string) => {
  const { inqty_num, out_stock_num, stock_num, stock_status } = await find(name)
  return [inqty_num, out_stock_num, stock_num, stock_status]
}

test('the stock of office goods agrees with what was bought, stored and handed out', async () => {
  const names = ['胶水', '胶带']
  const goods = names.map(name => ({ name, unit: '千克', price: '0.15', inqty_num: '0.1' }))
  expect(await staff('/oawork/goods/add', goods)).toMatchObject({ code: 200 })
  const [glue, tape] = [(await find('胶水')).id, (await find('胶带')).id]
  expect(await stock('胶水')).toEqual([0.1, 0, 0.1, 1])

  const ordered = [0.1, 0.2].map(sum => ({ goods_id: glue, price: '0.15', sum }))
  const buy_id = await submit('goods_buy', { buy_title: '胶水', buy_item: ordered })
  const put = (goods_id: number, put_sum: unknown) => ({
    ...{ source_bills_type: 1, source_bills_id: buy_id, put_time: '2026-12-01' },
    put_item: [{ goods_id, put_price: '0.15', put_sum }],
  })
  expect(await refusal('goods_put', put(glue, 0.2))).toBe('采购申请尚未审批通过')
  expect(await approve('office_goods_buy', buy_id)).toBe(done)

  const receipt = await submit('goods_put', put(glue, '0.2'))
  expect(await stock('胶水')).toEqual([0.1, 0, 0.1, 1])
  expect(await approve('office_goods_put', receipt)).toBe(done)
  expect(await stock('胶水')).toEqual([0.3, 0, 0.3, 1])
  const extra = await submit('goods_put', put(tape, 1))
  expect(await approve('office_goods_put', extra), 'unordered goods can arrive, too').toBe(done)
  expect(await stock('胶带')).toEqual([1.1, 0, 1.1, 1])

  const purchase = (await staff(`/oawork/goods_buy/look/${buy_id}`)).data
  expect(purchase).toMatchObject({ buy_status: 1, buy_price: '0.05' })
  expect(purchase.buy_item).toMatchObject([
    { id: glue, price_total: '0.02', yet_buy_num: 0.1 },
    { id: glue, price_total: '0.03', yet_buy_num: 0.1 },
  ])
  const open = await staff('/oawork/goods_buy/item', { id: buy_id, buy_status: 1 })
  expect(open.data.list).toMatchObject([{ name: '胶水', sum: 0.2, yet_buy_num: 0.1 }])

  // The goods can be edited, but not their initial stock.
  const changed = { ...(await find('胶水')), brand: '白色', inqty_num: 100 }
  expect(await staff('/oawork/goods/edit', changed)).toMatchObject({ code: 200 })
  expect(await stock('胶水')).toEqual([0.3, 0, 0.3, 1])
})

test('goods are promised once, and handed out once', async () => {
  const { id: goods_id, stock_num } = await find('硒鼓')
  const request = (...sums: number[]) => ({
    pull_man: staff.id,
    pull_item: sums.map(pull_sum => ({ goods_id, pull_sum })),
  })
  expect(await refusal('goods_pull', request(stock_num, 1))).toBe(
    `硒鼓库存不足：申领${stock_num + 1}支，库存${stock_num}支`,
  )
  const [first, second] = [
    await submit('goods_pull', request(stock_num - 1)),
    await submit('goods_pull', request(2)),
  ] as const
  expect(await approve('office_goods_pull', first)).toBe(done)
  expect(await approve('office_goods_pull', second)).toMatch(`其中${stock_num - 1}支已批准给他人`)

  const deliver = (id: number) =>
    staff('/oawork/goods_pull/deliver', { id, deliver_man: staff.id, deliver_time: '2026-12-01' })
  expect(await deliver(second)).toMatchObject({ code: 0, msg: '审批通过后才能登记出库' })
  expect(await stock('硒鼓')).toEqual([stock_num, 0, stock_num, 1])
  expect(await deliver(first)).toMatchObject({ code: 200 })
  expect(await deliver(first)).toMatchObject({ code: 0, msg: '该申请的物品已经领取' })
  expect(await stock('硒鼓')).toEqual([stock_num, stock_num - 1, 1, 1])
  const { pull_item, deliver_man_name } = (await staff(`/oawork/goods_pull/look/${first}`)).data
  expect([pull_item[0].stock_num, deliver_man_name]).toEqual([stock_num, '李晓峰'])
})

test('a car is lent to one user at a time, and free again when it is returned', async () => {
  const { list } = (await staff('/oawork/car/list', { search_field: { status: 1 } })).data
  expect(list).toHaveLength(1)
  const [car] = list
  const status = async () => (await staff(`/oawork/car/look/${car.id}`)).data.status
  const trip = (title: string, from: number, to: number) => ({
    ...{ title, car_id: car.id, driver_id: car.driver_id, destination: '高铁站' },
    ...{ use_start_time: `${day(from)} 08:00:00`, use_end_time: `${day(to)} 09:00:00` },
  })
  const taken = (title: string) => `${car.license_plate}已用于「${title}」，请选择其他车辆或时间`
  const later = await submit('car_apply', trip('送检', 5, 6))
  expect(await approve('car_apply', later)).toBe(done)
  expect(await status(), 'the car is free until the trip begins').toBe(1)
  expect(await refusal('car_apply', trip('接站', 4, 5))).toBe(taken('送检'))

  const [first, second] = [
    await submit('car_apply', trip('接站', -2, -1)),
    await submit('car_apply', trip('接站', -1, 0)),
  ] as const
  expect(await approve('car_apply', first)).toBe(done)
  expect(await status()).toBe(2)
  expect((await staff(`/oawork/driver/look/${car.driver_id}`)).data.status).toBe(1)
  expect(await approve('car_apply', second), 'the car isn’t back from the first trip').toBe(taken('接站'))
  const edit = (status: number) => staff('/oawork/car/edit', { id: car.id, status })
  expect(await edit(1)).toMatchObject({ msg: '车辆尚未归还，请先登记还车' })
  expect(await edit(3)).toMatchObject({ code: 200 })
  expect(await status(), 'a car can break down on a trip').toBe(3)
  expect(await edit(2)).toMatchObject({ code: 200 })

  const back = (return_time: string) =>
    staff('/oawork/car_apply/return', { id: first, return_time, return_remark: '已加油' })
  expect(await back('')).toMatchObject({ code: 0, msg: '请输入还车日期' })
  expect(await back(day())).toMatchObject({ code: 200 })
  expect(await back(day())).toMatchObject({ code: 0, msg: '该车辆已经归还' })
  expect(await status()).toBe(1)
  const { return_status, return_creator_name } = (await staff(`/oawork/car_apply/look/${first}`)).data
  expect([return_status, return_creator_name]).toEqual([1, '李晓峰'])
})

test.each([
  [-1, '已到期', 1],
  [29, '即将到期', 1],
  [30, '正常', 0],
])('an insurance that ends in %i days is %s', async (days, insurance_status, total) => {
  const [license_plate, insurance_end_time] = [`苏E·${100 + days}`, day(days)]
  const car = { license_plate, brand: '轿车', status: 1, insurance_end_time }
  expect(await staff('/oawork/car/add', car)).toMatchObject({ code: 200 })
  const list = async (search_field: object) =>
    (await staff('/oawork/car/list', { search_field: { license_plate, ...search_field } })).data
  expect((await list({})).list[0]).toMatchObject({ insurance_status })
  expect(await list({ expire_status: 2 })).toMatchObject({ total })
})

// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['procurement_contract', 'firm_account'] })
const staff = await trial.as('staff')
const first = async (path: string, search_field: object): Promise<Data> =>
  (await staff(`${path}/list`, { page: 1, page_size: 1, search_field })).data.list[0]

const contract = await first('/project/procurement/contract', { contract_name: '塔吊租赁合同' })
const lease = '/project/lease'
const paths: Data = {
  lease_register: `${lease}/register`,
  lease_clearing: `${lease}/clearing`,
  subletting_progress: '/project/subletting/progress',
  subletting_completion: '/project/subletting/completion',
  project_pay: '/finance/project_pay',
}
const submit = (type: string, record: Data) =>
  staff(`${paths[type]}/add`, {
    project_id: contract.project_id,
    procurement_contract_id: contract.id,
    ...record,
    approve_status: 1,
  })
async function approved(type: string, record: Data) {
  const { data, msg } = await submit(type, record)
  expect(msg).toBe('操作成功')
  expect(await trial.approve(type, data.id)).toMatchObject({ code: 200 })
  return data.id as number
}

const entry = (device_num: string) => ({
  item: [{ device_name: '汽车吊', unit: '月', unit_price: '33.333', enter_time: '2026-03-01', device_num }],
})
const device = (device_num: string) => first(`${lease}/in_out`, { device_num })
const run = (register_item_id: number, run_num: number, month = '2026-03') =>
  staff(`${lease}/in_out/run_add`, {
    ...{ register_item_id, run_num },
    ...{ filling_time: `${month}-28`, start_time: `${month}-01`, end_time: `${month}-28` },
  })

test('each number in a registration is a separate machine, and can only be used again after it has left', async () => {
  const { data: late } = await submit('lease_register', entry('甲2'))
  await approved('lease_register', entry('甲1，甲2, 甲3'))
  expect(await trial.approve('lease_register', late.id)).toMatchObject({
    msg: expect.stringContaining('甲2重复'),
  })

  const { id } = await device('甲2')
  expect(await run(id, 1, '2026-02')).toMatchObject({ msg: '运行时间不能早于进场日期' })
  await run(id, 1)
  const exit = (exit_time: string) => staff(`${lease}/in_out/exit`, { register_item_id: id, exit_time })
  expect(await exit('2026-03-27')).toMatchObject({ msg: '运行时间不能晚于退场日期' })
  expect(await exit('2026-03-28')).toMatchObject({ code: 200 })
  expect(await run(id, 1)).toMatchObject({ msg: '该设备已退场' })
  expect(await device('甲2')).toMatchObject({ status: 0, not_clearing_num: 1, not_clearing_money: '33.33' })

  await approved('lease_register', entry('甲2'))
  expect(await device('甲2')).toMatchObject({ status: 1, total_run_num: 0 })
})

test('a run is settled once and paid once, even if two records are in approval', async () => {
  await approved('lease_register', entry('乙1'))
  const { id } = await device('乙1')
  await run(id, 3)
  const share = {
    clearing_title: '三月租金',
    clearing_time: '2026-03-31',
    item: [{ register_item_id: id, clearing_num: 2, clearing_money: '66.67' }],
  }
  const { data: late } = await submit('lease_clearing', share)
  const bill = await approved('lease_clearing', share)
  const machine = await device('乙1')
  expect(machine).toMatchObject({ total_clearing_num: 2, total_clearing_money: '66.67', not_clearing_num: 1 })
  expect(await staff(`${lease}/in_out/run_del/${machine.run_list[0].id}`)).toMatchObject({
    msg: '已结算的运行量不能减少',
  })
  // A settlement can include runs up to the end of the month in advance.
  await approved('lease_clearing', share)
  expect(await device('乙1')).toMatchObject({ total_clearing_num: 4, not_clearing_num: -1 })
  expect(await trial.approve('lease_clearing', late.id)).toMatchObject({
    msg: expect.stringContaining('乙1）已全部结算'),
  })

  const pay = { source_bills_type: 3, source_bills_id: bill, payer_unit: contract.supplier }
  const { data: second } = await submit('project_pay', { ...pay, pay_money: '40' })
  await approved('project_pay', { ...pay, pay_money: '30' })
  expect(await trial.approve('project_pay', second.id)).toMatchObject({
    msg: expect.stringContaining('只剩36.67元'),
  })
})

test('subcontractors can claim payments without a contract, and a settlement can be 0', async () => {
  const claim = { theme: '零星进度款', filling_time: '2026-03-31', apply_money: '300', check_money: '0' }
  const none = { procurement_contract_id: '', supplier: 0 }
  const id = await approved('subletting_progress', { ...claim, ...none })
  expect((await staff(`${paths.subletting_progress}/look/${id}`)).data).toMatchObject({
    ...{ contract_money_alter: 0, progress_apply_money: 0, yet_clearing_money_apply: 0 },
  })
  const done = { filling_time: '2026-03-31', clearing_money: '0', ...none }
  await approved('subletting_completion', done)
  await approved('subletting_completion', done)
})

test('a claim shows what has been claimed, assessed and applied for under its contract', async () => {
  const claim = (apply_money: string, check_money: string) =>
    approved('subletting_progress', { theme: '进度款', filling_time: '2026-03-31', apply_money, check_money })
  const bill = await claim('300', '280')
  await submit('project_pay', { source_bills_type: 1, source_bills_id: bill, pay_money: '100' })
  await approved('project_pay', { source_bills_type: 1, source_bills_id: bill, pay_money: '120.5' })
  const other = await claim('200', '200.25')
  expect((await staff(`${paths.subletting_progress}/look/${other}`)).data).toMatchObject({
    progress_apply_money: '500.00',
    progress_check_money: '480.25',
    yet_clearing_money_apply: '120.50',
  })
})

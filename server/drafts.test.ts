// @vitest-environment node
import { expect, test } from 'vitest'
import { startTrial } from './server.trial'
import { type Data, day } from './values'

const trial = await startTrial({
  seeds: ['tender_open', 'income_budget', 'progress_son', 'material_put', 'project_receipt', 'car_apply'],
})
const admin = await trial.as('admin')
const first = async (path: string, search_field: object = {}): Promise<Data> =>
  (await admin(`${path}/list`, { search_field })).data.list[0]

const site = await first('/project/project', { approve_status: 99 })
const backwards = (start: string, end: string) => ({
  [start]: `${day(2)} 09:00:00`,
  [end]: `${day()} 09:00:00`,
})

test.each<[what: string, path: string, record: Data, msg: string]>([
  ['an amount of 0', '/finance/everyday_pay', { pay_money: 0 }, '申请金额必须大于0'],
  ['an amount below 0', '/finance/everyday_pay', { pay_money: -5 }, '申请金额必须大于0'],
  ['half a person', '/oawork/recruit', { need_sum: 1.5 }, '需求人数必须是整数'],
  [
    'a rate above 100',
    '/finance/open_invoice',
    { invoice_money: 1, invoice_tax: 130 },
    '开票税率不能大于100',
  ],
  ['a leave without days', '/oawork/staff_leave', { duration: 0 }, '请假天数必须大于0'],
  [
    'a leave that ends before it starts',
    '/oawork/staff_leave',
    { duration: 1, ...backwards('start_time', 'end_time') },
    '结束时间不能早于开始时间',
  ],
  [
    'a car that returns before it leaves',
    '/oawork/car_apply',
    backwards('use_start_time', 'use_end_time'),
    '用车结束时间不能早于开始时间',
  ],
  [
    'a plan that ends before it starts',
    '/project/progress/total',
    { project_id: site.id, plan_start_time: day(2), plan_end_time: day() },
    '结束时间不能早于开始时间',
  ],
  [
    'a move to the same site',
    '/project/material/allot',
    { out_project_id: site.id, put_project_id: site.id },
    '调出项目和调入项目不能相同',
  ],
  ['no materials', '/project/material/clearing', { project_id: site.id }, '请添加材料明细'],
  [
    'costs received without a date',
    '/tender/open_bid',
    { clearing_status: 3, clearing_money: 100 },
    '请输入到账日期',
  ],
])('a draft can have %s, but is refused when it is submitted', async (_, path, record, msg) => {
  const { code, data } = await admin(`${path}/add`, { ...record, approve_status: 0 })
  expect(code).toBe(200)
  expect(await admin(`${path}/edit`, { ...record, id: data.id, approve_status: 1 })).toMatchObject({ msg })
})

test.each([
  ['a text as an amount', { pay_money: '12元' }, '申请金额不是有效的数字'],
  ['a fraction of a cent', { pay_money: '33.333' }, '申请金额最多2位小数'],
  ['an endless number', { pay_money: `${'1'.repeat(200_000)}x` }, '申请金额过长'],
  ['endless decimals', { pay_money: `1.${'0'.repeat(60)}` }, '申请金额不是有效的数字'],
  ['an endless text', { use_content: '长'.repeat(200_000) }, '用途说明过长'],
  ['an endless table', { lines: Array(20_000).fill({}) }, '一次最多提交10000行'],
  ['a deleted partner', { payer_unit: 999_999 }, '付款对象已被删除，请重新选择'],
])('not even a draft can have %s', async (_, record, msg) => {
  expect(await admin('/finance/everyday_pay/add', { ...record, approve_status: 0 })).toMatchObject({ msg })
})

test('approved records can be deleted, unless they have moved money or stock or others refer to them', async () => {
  const remove = async (path: string, search_field: object = {}) => {
    const { id, btn } = await first(path, { approve_status: 99, ...search_field })
    const { code, msg } = await admin(`${path}/del`, { ids: id })
    expect(Boolean(btn.is_del), path).toBe(code === 200)
    return msg
  }
  expect(await remove('/project/budget/income')).toBe('删除成功')
  expect(await remove('/finance/project_receipt')).toBe('已有资金往来，不能删除')
  expect(await remove('/project/material/put')).toBe('库存已变动，不能删除')
  expect(await remove('/project/project')).toMatch(/^已被.+使用，不能删除$/)
  expect(await remove('/oawork/car', { license_plate: '苏E·8K216' })).toMatch(/^已被.+使用，不能删除$/)
})

test('deleting an approved record undoes what it has changed', async () => {
  const enter = async (marking: string, path: string, record: object) => {
    const { data } = await admin(`${path}/add`, { ...record, approve_status: 1 })
    expect(await trial.approve(marking, data.id)).toMatchObject({ msg: '操作成功' })
    return data.id
  }
  const remove = async (path: string, ids: unknown) => (await admin(`${path}/del`, { ids })).msg

  const item = [{ material_id: (await first('/basics/material')).id }]
  const uncounted = await enter('material_check', '/project/material/check', { project_id: site.id, item })
  expect(await remove('/project/material/check', uncounted)).toBe('删除成功')

  const tender = await first('/tender/project', { project_name: '澄湖湿地公园二期' })
  const won = await first('/basics/tender_type', { name: '已中标' })
  const outcome = async () => (await first('/tender/project', { id: tender.id })).tender_type_name
  const opening = await enter('tender_open', '/tender/open_bid', {
    tender_id: tender.id,
    tender_type: won.id,
  })
  expect(await outcome()).toBe('已中标')
  expect(await remove('/tender/open_bid', { ids: opening })).toBe('删除成功')
  expect(await outcome()).toBe(tender.tender_type_name)

  const path = '/project/construction/contract'
  const contract = await enter('construction_contract', path, { project_id: site.id, contract_money: 100 })
  const supplement = (replenish_money: number) =>
    enter('construction_contract_replenish', `${path}/replenish`, {
      ...{ construction_contract_id: contract, replenish_contract_name: '补充协议', replenish_money },
    })
  const [more, less] = [await supplement(50), await supplement(-140)]
  expect(await remove(`${path}/replenish`, more)).toBe('合同金额后来又减少了，不能删除')
  expect(await remove(`${path}/replenish`, less)).toBe('删除成功')
  expect(await remove(`${path}/replenish`, more)).toBe('删除成功')
})

// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['project_list', 'firm_account'] })
const staff = await trial.as('staff')
const first = async (path: string, filter: object): Promise<Data> =>
  (await staff(path, { ...filter, sort: 'asc' })).data.list[0]

const project_id = (await first('/project/project/list', { project_name: '滨河路道路提升改造' })).id
const account = await first('/finance/account/list', { name: '工程款专户' })
const team_id = (await staff('/labourservice/team/add', { team_name: '路面班', source: 1 })).data.id

let count = 0
const newWorker = async (): Promise<number> =>
  (await staff('/labourservice/roster/add', { worker_name: `工人${++count}`, worker_cost: 300 })).data.id

const paths: Data = { labour_register: 'register', labour_payment: 'payment' }
const submit = (type: string, record: Data) =>
  staff(`/labourservice/${paths[type]}/add`, { project_id, team_id, ...record, approve_status: 1 })
async function approved(type: string, record: Data) {
  const { data, msg } = await submit(type, record)
  expect(msg).toBe('操作成功')
  expect(await trial.approve(type, data.id)).toMatchObject({ code: 200 })
  return data.id as number
}

const worked = (roster_id: number, register_time: string, quantity = 1) => ({
  register_time,
  item: [{ roster_id, type: 0, quantity, cost: 300, overtime_min: 0.5, overtime_cost: 102.22 }],
})
const asked = (roster_id: number, apply_wage: string) => ({ item: [{ roster_id, apply_wage }] })
const pay = (payment_id: number, roster_id: number, this_paid_money: string, more: Data = {}) =>
  staff('/labourservice/payment/pay/add', {
    payment_id,
    pay_btype: 0,
    firm_account: account.id,
    pay_time: '2026-05-20',
    item: [{ roster_id, this_paid_money }],
    ...more,
  })

test('worker, team and request show the same sums for what was earned and paid', async () => {
  const worker = await newWorker()
  await approved('labour_register', worked(worker, '2026-05-04'))
  await submit('labour_register', worked(worker, '2026-05-05'))
  const request = await approved('labour_payment', { ...asked(worker, '351.11'), lead_money: '50' })
  const figures = async () => {
    const { data } = await staff(`/labourservice/payment/look/${request}`)
    const { total_wage, total_money } = (await staff(`/labourservice/roster/look/${worker}`)).data
    const { total_paid_wage, total_residue_wage } = (
      await staff('/labourservice/team/statis/project', { team_id })
    ).data
    const [line] = data.item
    expect([total_wage, total_money]).toEqual([line.total_wage, line.paid_money])
    expect([total_money, line.residue_wage]).toEqual([total_paid_wage, total_residue_wage])
    return [total_wage, total_money, data.paid_money, data.paid_status]
  }
  expect(await figures()).toEqual(['351.11', '0.00', '0.00', 0])

  await pay(request, worker, '300.11', { pay_lead_money: '50' })
  expect(await figures()).toEqual(['351.11', '300.11', '350.11', 1])
  expect(await pay(request, worker, '51.01')).toMatchObject({ code: 0 })
  const { expend } = await first('/finance/account/list', { name: '工程款专户' })
  expect(expend - account.expend).toBeCloseTo(350.11)

  // Payments by the supplier don't change the company's accounts.
  await pay(request, worker, '51.00', { pay_btype: 1 })
  expect(await figures()).toEqual(['351.11', '351.11', '401.11', 2])
  expect((await first('/finance/account/list', { name: '工程款专户' })).expend).toBe(expend)
})

test('of two requests for the same wage only the first takes effect', async () => {
  const worker = await newWorker()
  await approved('labour_register', worked(worker, '2026-05-04'))
  expect(await submit('labour_payment', asked(worker, '351.12'))).toMatchObject({ code: 0 })
  const { data: one } = await submit('labour_payment', asked(worker, '200'))
  const { data: other } = await submit('labour_payment', asked(worker, '200'))
  expect(await trial.approve('labour_payment', other.id)).toMatchObject({ code: 200 })
  expect(await trial.approve('labour_payment', one.id)).toMatchObject({
    msg: expect.stringContaining('可申请的工资还有151.11元'),
  })
})

test('wages that pages show as open can be requested on their project, for any team', async () => {
  const [worker, other] = [await newWorker(), await newWorker()]
  await approved('labour_register', worked(worker, '2026-05-04'))
  await approved('labour_register', { ...worked(other, '2026-05-04'), team_id: '' })
  const item = [worker, other].map(roster_id => ({ roster_id, start_time: '2026-05-04' }))
  await staff('/labourservice/project_roster/add', { project_id, item })
  const shown = async () => {
    const { list } = (await staff('/labourservice/project_roster/item', { project_id, status: 1 })).data
    return Object.fromEntries(list.map(({ id, residue_wage }: Data) => [id, residue_wage]))
  }
  expect(await shown()).toMatchObject({ [worker]: '351.11', [other]: '351.11' })

  const school = (await first('/project/project/list', { project_name: '云溪区第二实验小学' })).id
  expect(await submit('labour_payment', { ...asked(worker, '1'), project_id: school })).toMatchObject({
    msg: expect.stringContaining('云溪区第二实验小学可申请的工资还有0.00元'),
  })
  const payroll = { item: [asked(worker, '351.11').item, asked(other, '351.11').item].flat(), team_id: '' }
  const request = await approved('labour_payment', payroll)
  expect(await shown()).toMatchObject({ [worker]: '0.00', [other]: '0.00' })
  const open = async () =>
    (await staff('/labourservice/team/statis/project', { team_id })).data.total_residue_wage
  const before = await open()
  await pay(request, worker, '351.11')
  expect(before - (await open()), 'the payment counts for the team that earned the wage').toBeCloseTo(351.11)
})

test('a request can be for the team leader alone, but not for nothing at all', async () => {
  const request = await approved('labour_payment', { item: [], lead_money: '50' })
  const paid = { item: [], pay_lead_money: '50', pay_time: '2026-05-20', firm_account: account.id }
  expect(await staff('/labourservice/payment/pay/add', { payment_id: request, ...paid })).toMatchObject({
    msg: '操作成功',
  })
  const worker = await newWorker()
  expect(await submit('labour_payment', asked(worker, ''))).toMatchObject({
    msg: expect.stringContaining('请填写'),
  })
})

test('a payment that is sent twice is made once', async () => {
  const worker = await newWorker()
  await approved('labour_register', worked(worker, '2026-05-04'))
  const request = await approved('labour_payment', asked(worker, '300'))
  const twice = [1, 2].map(() => pay(request, worker, '100', { money: '300.00' }))
  expect((await Promise.all(twice)).map(({ msg }) => msg).sort()).toEqual([
    '操作成功',
    '未支付金额已变为200.00元，请查看支付记录后再支付',
  ])
})

test('the same work is registered once, and a day counts for at most three working days', async () => {
  const worker = await newWorker()
  const day = { start_time: '2026-05-04', end_time: '2026-05-04' }
  const work = (quantity: number, more: Data = {}) => ({
    reasons: '路面浇筑',
    ...worked(worker, '2026-05-04', quantity),
    ...more,
  })
  const { data: late } = await submit('labour_register', work(0.5))
  expect(await submit('labour_register', work(15, day))).toMatchObject({
    msg: expect.stringContaining('共记了15个工，超过了实际天数'),
  })
  await approved('labour_register', work(2, day))
  expect(await submit('labour_register', work(2, { ...day, reasons: '路缘石安装' }))).toMatchObject({
    msg: expect.stringContaining('共记了4个工'),
  })
  expect(await trial.approve('labour_register', late.id)).toMatchObject({
    msg: expect.stringContaining('不能重复登记'),
  })
  await approved('labour_register', work(1, { reasons: '夜间抢修' }))
  await approved('labour_register', work(26, { register_time: '2026-05-31', reasons: '五月养护' }))
  const school = (await first('/project/project/list', { project_name: '云溪区第二实验小学' })).id
  await approved('labour_register', work(1, { register_time: '2026-05-31', project_id: school }))
})

test('work is found by its day, even if its registration has no period', async () => {
  const worker = await newWorker()
  await approved('labour_register', worked(worker, '2026-05-04'))
  const found = async (start_time: string, end_time: string) =>
    (await staff('/labourservice/roster/statis/register', { roster_id: worker, start_time, end_time })).data
      .total
  expect([await found('2026-05-04', '2026-05-04'), await found('2026-05-05', '2026-05-06')]).toEqual([1, 0])
})

test('workers belong to one team at a time', async () => {
  const [one, other] = [await newWorker(), await newWorker()]
  const join = (team_name: string, ...members: number[]) =>
    staff('/labourservice/team/add', { team_name, source: 1, item: members.map(man_id => ({ man_id })) })
  const { id } = (await join('甲班', one, other)).data
  expect(await join('乙班', other)).toMatchObject({ msg: expect.stringContaining('已在甲班') })
  await staff('/labourservice/team/edit', { id, item: [{ man_id: one }] })
  await join('丙班', other)
  const shown = (await staff(`/labourservice/team/look/${id}`)).data
  expect(shown.item).toMatchObject([{ man_id: one }])

  const joins = await newWorker()
  await staff('/labourservice/roster/edit', { id: joins, worker_name: '新人', team_id: id })
  expect(await staff('/labourservice/team/edit', shown), 'the form lacks the new worker').toMatchObject({
    code: 409,
  })
  expect((await staff(`/labourservice/team/look/${id}`)).data.item).toHaveLength(2)
})

test('work and wages belong to contracts of their project', async () => {
  const other = await first('/project/project/list', { project_name: '云溪区第二实验小学' })
  const { data } = await staff('/project/procurement/contract/add', { project_id: other.id })
  for (const type of ['labour_register', 'labour_payment'])
    expect(await submit(type, { procurement_contract_id: data.id })).toMatchObject({
      msg: '采购合同不属于所选项目',
    })
})

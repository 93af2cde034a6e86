// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from './define'
import { declaredCalls, kinds } from './kinds'
import { startTrial } from './server.trial'

const trial = await startTrial()
const admin = await trial.as('admin')
const all = { page: 1, page_size: 999, search_field: {} }

test.each([
  ['a quality inspector', '13800010019'],
  ['a designer', '13800010024'],
  ['a project clerk', 'staff'],
])('%s (%s) can’t read or change records that their lists don’t show', async (_, account) => {
  const user = await trial.as(account)
  let tried = 0
  for (const { marking, api, calls, actions = {} } of kinds.values()) {
    const [base] = api
    if (!base || calls?.list === false) continue
    const list = `${base}/${calls?.list ?? 'list'}`
    const read = async (call: typeof admin): Promise<Data[]> => (await call(list, all)).data?.list ?? []
    const shown = new Set((await read(user)).map(({ id }) => id))
    const others = (await read(admin)).filter(({ id }) => !shown.has(id))
    const lost = others.filter(({ creator }) => creator === user.id)
    expect(
      lost.length,
      `${account} has created seeds of ${marking}, but may not see them: rights are in types/organisation.ts`,
    ).toBe(0)
    const hidden = others[0]?.id
    if (!hidden) continue
    const look = calls?.look ?? 'look'
    const answers = { [look || '']: look && (await user(`${base}/${look}/${hidden}`)) }
    for (const path of [calls?.edit ?? 'edit', ...Object.keys(actions)])
      if (path) answers[path] = await user(`${base}/${path}`, { id: hidden, ids: hidden, approve_status: 1 })
    for (const [path, answer] of Object.entries(answers))
      if (answer) expect(answer.msg, `${path} of ${marking}`).toMatch(/^没有(查看|操作)权限$/)
    tried += Object.keys(answers).length
  }
  expect(tried).toBeGreaterThan(15)
})

test('a project clerk sees no ID numbers, bank accounts or salaries of others', async () => {
  const clerk = await trial.as('staff')
  const people: Data[] = (await admin('/admin/user/list', all)).data.list
  const secrets = people
    .filter(({ id }) => id !== clerk.id)
    .flatMap(user => [user.id_number, user.bank_account])
  expect(secrets.length).toBeGreaterThan(40)
  const lists = [...kinds.values()].flatMap(({ api, calls }) => {
    const list = calls?.list ?? 'list'
    return api[0] && list ? `${api[0]}/${list}` : []
  })
  const paths = [...lists, ...declaredCalls.map(([path]) => path), '/licensecert/cert/list/app']
  for (const path of paths) {
    const text = JSON.stringify(await clerk(path, all))
    expect(
      secrets.filter(secret => text.includes(secret)),
      path,
    ).toEqual([])
  }
  expect((await clerk('/oawork/staff_salary/list', all)).data.list).toEqual([])
})

test('by default, employees can only apply for leave, cars and the like, and see their applications', async () => {
  const [designer, driver] = [await trial.as('13800010024'), await trial.as('13800010009')]
  const offered = JSON.stringify((await designer('/system/menu/list', { structure: 0 })).data)
  expect(offered).toContain('personnel/attendance')
  expect(offered).not.toMatch(/sealInfo|projectManagement|billsPay/)
  const { data } = await designer('/system/approve/list', {})
  const processes = data.list.flatMap(({ info }: Data) => info.map(({ type }: Data) => type))
  expect(processes.toSorted()).toEqual([
    ...['car_apply', 'firm_reimburse_pay', 'imprest_apply', 'imprest_refund', 'office_goods_pull'],
    ...['project_reimburse_pay', 'seal_apply', 'staff_erase_leave', 'staff_evection', 'staff_leave'],
    'staff_overtime',
  ])

  const [car] = (await designer('/oawork/car/list', { ...all, search_field: { status: 1 } })).data.list
  const [chauffeur] = (await designer('/oawork/driver/list', all)).data.list
  const trip = { title: '样板选材', car_id: car.id, driver_id: chauffeur.id, approve_status: 1 }
  expect(await designer('/oawork/car_apply/add', trip)).toMatchObject({ code: 200 })
  const titles = async (call: typeof admin) =>
    (await call('/oawork/car_apply/list', all)).data.list.map(({ title }: Data) => title)
  expect(await titles(designer)).toEqual(['样板选材'])
  expect(await titles(driver)).toContain('样板选材')
  expect((await titles(driver)).length).toBeGreaterThan(1)
})

test('fields that a form doesn’t have are not stored', async () => {
  const [contract] = (await admin('/project/construction/contract/list', all)).data.list
  const [receipt] = (await admin('/finance/everyday_receipt/list', all)).data.list
  const sent = { ...receipt, id: '', contract_id: contract.id, project_id: contract.project_id, creator: 1 }
  const { id } = (await admin('/finance/everyday_receipt/add', sent)).data
  const kept = (await admin(`/finance/everyday_receipt/look/${id}`)).data
  expect(kept).toMatchObject({ creator: admin.id, receipt_money: receipt.receipt_money })
  expect(kept).not.toHaveProperty('contract_id')
  expect(kept).not.toHaveProperty('project_id')
})

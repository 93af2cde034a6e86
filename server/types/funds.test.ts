// @vitest-environment node
import { expect, test } from 'vitest'
import { startTrial } from '../server.trial'

const trial = await startTrial()
const staff = await trial.as('staff')
const { id } = (await staff('/finance/account/list', { name: '集团基本户' })).data.list[0]
const account = async () => (await staff(`/finance/account/look/${id}`)).data

test('the expenses of an account follow from its payments', async () => {
  const [application] = (await staff('/finance/everyday_pay/list', { approve_status: 99 })).data.list
  const { income, expend } = await account()
  for (const the_pay_money of ['100.10', '0.20'])
    await staff('/finance/bills_pay/add', {
      ...{ finance_pay_id: application.id, firm_account: id, the_pay_money, pay_time: '2026-05-02' },
    })
  const after = await account()
  expect(after.income).toBe(income)
  expect(after.expend - expend).toBeCloseTo(100.3)
})

test('only users who can edit an account can change its status, and the change is recorded', async () => {
  const change = { firm_account: id, change_status: 0, change_time: '2026-05-01', change_remake: '销户' }
  const builder = await trial.as('13800010012')
  expect(await builder('/finance/account/change', change)).toMatchObject({ code: 0 })
  expect(await staff('/finance/account/change', { ...change, change_status: 2 })).toMatchObject({ code: 0 })
  expect(await account()).toMatchObject({ status: 1, record_list: [] })

  await staff('/finance/account/change', change)
  const { status, record_list } = await account()
  expect(status).toBe(0)
  expect(record_list).toMatchObject([
    { original_status: 1, change_status: 0, change_time: '2026-05-01', creator_name: '李晓峰' },
  ])
})

test('users who can only choose an account can’t see its money', async () => {
  const builder = await trial.as('13800010012')
  const { list } = (await builder('/finance/account/list', { name: '集团基本户' })).data
  expect(list).toMatchObject([{ name: '集团基本户', start_money: '', income: '', expend: '' }])
  expect((await builder(`/finance/account/look/${id}`)).data).toMatchObject({ start_money: '', income: '' })
  expect(await account()).toMatchObject({ start_money: '8600000.00' })
})

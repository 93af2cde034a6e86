// @vitest-environment node
import { expect, test } from 'vitest'
import { startTrial } from './trial'

const trial = await startTrial({ seeds: ['margin_give', 'margin_letter'] })
const staff = await trial.as('staff')

const first = async (path: string, search_field = {}) =>
  (await staff(`/${path}/list`, { search_field })).data.list[0]

test('a deposit is paid once, when it is approved, and comes back once', async () => {
  const [account, cost, income] = await Promise.all([
    first('finance/account'),
    first('basics/other_exp_subject_type'),
    first('basics/other_inc_subject_type'),
  ])
  const deposit = await first('finance/margin_give', { status: 0, approve_status: 99 })
  const waiting = await first('finance/margin_give', { approve_status: 1 })
  const move = async (action: string, subject: { id: number }, { id } = deposit, as = staff) => {
    const entry = { funds_type: subject.id, firm_account: account.id, pay_time: '2026-05-01' }
    return (await as(`/finance/margin_give/${action}`, { ...entry, finance_margin_id: id })).code
  }
  const builder = await trial.as('13800010012')
  expect(await move('pay', cost, deposit, builder), 'without the right').toBe(0)
  expect(await move('pay', cost, waiting), 'before the approval').toBe(0)
  expect(await move('return', income), 'before the payment').toBe(0)
  expect([await move('pay', cost), await move('pay', cost)]).toEqual([200, 0])
  expect([await move('return', income), await move('return', income)]).toEqual([200, 0])

  const { data } = await staff(`/finance/margin_give/look/${deposit.id}`)
  expect(data).toMatchObject({ status: 2, pay_time: '2026-05-01', btn: { is_pay: false } })
  expect(data.pay_list).toMatchObject([{ firm_account_name: account.name, outer_issuer_name: '李晓峰' }])
})

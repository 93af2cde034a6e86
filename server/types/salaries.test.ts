// @vitest-environment node
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['staff_salary'] })
const path = '/oawork/staff_salary'
const office = await trial.as('13800010008')
const cashier = await trial.as('13800010007')
const builder = await trial.as('13800010012')
const foreman = await trial.as('13800010013')
type User = typeof office

const list = async (user: User): Promise<Data[] | undefined> =>
  (await user(`${path}/list`, { search_field: {} })).data?.list
const sheet = (await list(office))?.find(
  ({ approve_status, grant_status }) => approve_status === 99 && !grant_status,
)

test('salary sheets are visible to users who manage them and, once approved, to users who pay them', async () => {
  const states = async (user: User) => (await list(user))?.map(({ approve_status }) => approve_status)
  expect(await states(office)).toEqual([1, 99, 99, 99, 99])
  expect(await states(cashier)).toEqual([99, 99, 99, 99])
  expect(await states(builder)).toBeUndefined()
  expect(await builder(`${path}/look/${sheet?.id}`)).toMatchObject({ code: 0 })
})

test('employees can read and confirm their own payslips, but not those of colleagues', async () => {
  const messages: Data[] = (await builder('/system/message/list', { page: 1, page_size: 10 })).data.list
  const slip = messages.find(({ type }) => type === 'salary_slip')?.process_id
  const isConfirmed = async () => (await builder(`${path}/salary/${slip}`)).data.is_confirm
  expect((await builder(`${path}/salary/${slip}`)).data).toMatchObject({ paid_money: 14735, is_confirm: 0 })
  expect(await foreman(`${path}/salary/${slip}`)).toMatchObject({ code: 0 })
  for (const other of [foreman, office]) expect((await other(`${path}/confirm/${slip}`)).code).toBe(0)
  expect(await isConfirmed()).toBe(0)
  expect(await builder(`${path}/confirm/${slip}`)).toMatchObject({ code: 200 })
  expect(await isConfirmed()).toBe(1)
})

test('deductions can exceed a salary, but every line needs an employee', async () => {
  const { id, ...filled } = sheet ?? {}
  const add = async (approve_status: number, paid: number[], staff_id: unknown = builder.id) => {
    const salary_item = paid.map(paid_money => ({ staff_id, paid_money }))
    return (await office(`${path}/add`, { ...filled, salary_item, approve_status })).msg
  }
  expect([await add(0, [-100]), await add(1, [100, -100])]).toEqual(['操作成功', '操作成功'])
  expect([await add(0, [-100], ''), await add(1, [-100], '')]).toEqual(['操作成功', '请选择第1行的员工'])
})

test('an approved sheet is paid once, from an account', async () => {
  const account = (await cashier('/finance/account/list', { search_field: {} })).data.list[0]
  const pay = async (user: User, more: Data = {}) => {
    const payout = { id: sheet?.id, pay_time: '2026-05-01', firm_account: account.id, ...more }
    return (await user(`${path}/pay`, payout)).msg
  }
  const waiting = (await list(office))?.find(({ approve_status }) => approve_status === 1)
  expect(await pay(office)).toBe('没有操作权限')
  expect(await pay(cashier, { id: waiting?.id })).toBe('没有查看权限')
  expect(await pay(cashier, { firm_account: '' })).toBe('请选择支付账户')
  expect([await pay(cashier), await pay(cashier, { pay_time: '2026-05-02' })]).toEqual([
    '操作成功',
    '该工资表已发放',
  ])
  const after = (await cashier(`/finance/account/look/${account.id}`)).data
  expect(after.expend - account.expend).toBeCloseTo(Number(sheet?.total_paid_money))
})

test.each([
  ['2026-01-28', ['2025-9', '2025-10', '2025-11', '2025-12']],
  ['2026-03-30', ['2025-11', '2025-12', '2026-1', '2026-2']],
  ['2026-05-31', ['2026-1', '2026-2', '2026-3', '2026-4']],
  ['2028-02-29', ['2027-10', '2027-11', '2027-12', '2028-1']],
])('a company that starts on %s has one sheet for each of the last months', async (today, months) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${today} 10:00`) })
  onTestFinished(() => void vi.useRealTimers())
  vi.resetModules()
  const [sheet] = (await import('./salaries')).default
  const ofGroup = sheet?.seeds?.filter(({ firm_id }) => firm_id === 1)
  expect(ofGroup?.map(({ salary_year, salary_month }) => `${salary_year}-${salary_month}`)).toEqual(months)
})

// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({
  seeds: ['margin_give', 'margin_letter', 'margin_return', 'margin_letter_receive'],
})
const staff = await trial.as('staff')

const first = async (path: string, search_field = {}) =>
  (await staff(`/${path}/list`, { search_field })).data.list[0]
const project = await first('project/project', { approve_status: 99 })

test('a deposit is paid once, after its approval, and returned once', async () => {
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

test('returns can’t exceed what is left of a deposit, and each is paid once', async () => {
  const received = await first('finance/margin_receive', { status: 1, approve_status: 99 })
  const refund = (margin_money: string) =>
    staff('/finance/margin_return/add', {
      ...{
        join_margin: received.id,
        margin_type: 1,
        project_id: project.id,
        margin_money,
        approve_status: 1,
      },
    })
  expect((await refund('200000.01')).msg).toBe('返还金额不能大于剩余保证金200000.00元')
  const [one, two] = [await refund('150000'), await refund('150000')]
  const approve = async ({ data }: Data) => (await trial.approve('margin_return', data.id)).msg
  expect([await approve(one), await approve(two)]).toEqual([
    '操作成功',
    '返还金额不能大于剩余保证金50000.00元',
  ])

  const [account, subject] = [await first('finance/account'), await first('basics/other_exp_subject_type')]
  const payment = { funds_type: subject.id, firm_account: account.id, pay_time: '2026-05-01' }
  const pay = ({ data }: Data) =>
    staff('/finance/margin_return/pay', { ...payment, finance_margin_id: data.id })
  expect([(await pay(one)).code, (await pay(one)).code, (await pay(two)).code]).toEqual([200, 0, 0])
  const { data } = await staff(`/finance/margin_return/look/${one.data.id}`)
  expect(data).toMatchObject({
    status: 1,
    project_id: received.project_id,
    margin_type: received.margin_type,
  })
})

test('only the fee of a letter of guarantee is due, paid and returned', async () => {
  const [account, cost, income] = await Promise.all([
    first('finance/account'),
    first('basics/other_exp_subject_type'),
    first('basics/other_inc_subject_type'),
  ])
  const letter = { margin_type: 2, project_id: project.id, margin_money: 90000 }
  const save = async (more: Data) => await staff('/finance/margin_letter/add', { ...letter, ...more })
  expect((await save({ approve_status: 0 })).msg).toBe('操作成功')
  expect((await save({ approve_status: 1 })).msg).toBe('手续费必须大于0')
  const { id } = (await save({ approve_status: 1, procedure_money: 180 })).data
  await trial.approve('margin_letter', id)

  const waiting = async () => {
    const { data } = await staff('/finance/overview/statis', { firm_id: '', year: '' })
    return data.unpaid_list.letter_apply.list.find((row: Data) => row.id === id)?.margin_money
  }
  expect(await waiting()).toBe('180.00')
  const moved = async () => {
    const { data } = await staff('/finance/account/trade/list', { search_field: {} })
    return data.list.flatMap((trade: Data) => (trade.bills_id === id ? trade.trade_money : []))
  }
  const entry = { firm_account: account.id, pay_time: '2026-05-01', finance_margin_id: id }
  await staff('/finance/margin_letter/pay', { ...entry, funds_type: cost.id })
  expect([await moved(), await waiting()]).toEqual([['-180.00'], undefined])
  await staff('/finance/margin_letter/return', { ...entry, funds_type: income.id })
  expect(await moved()).toEqual(expect.arrayContaining(['-180.00', '180.00']))
})

test('a letter is paid with one approved receipt, which can’t be used for another', async () => {
  const [receipt] = (await staff('/finance/letter_receive/list', { approve_status: 99 })).data.list
  const [waiting] = (await staff('/finance/letter_receive/list', { approve_status: 1 })).data.list
  const apply = ({ id, margin_type, project_id }: Data) =>
    staff('/finance/margin_letter/add', {
      ...{
        margin_type,
        project_id,
        join_margin: id,
        margin_money: 1000,
        procedure_money: 2,
        approve_status: 1,
      },
    })
  expect((await apply(waiting)).msg).toBe('关联保函费收取尚未审批通过')
  const [one, two] = [await apply(receipt), await apply(receipt)]
  const approve = async ({ data }: Data) => (await trial.approve('margin_letter', data.id)).msg
  expect([await approve(one), await approve(two)]).toEqual(['操作成功', '关联保函费收取已抵用'])
  expect((await apply(receipt)).msg).toBe('关联保函费收取已抵用')
})

test('a fee can arrive before its letter is approved, unless the letter has moved to another project', async () => {
  const [, other] = (await staff('/project/project/list', { approve_status: 99 })).data.list
  const account = await first('finance/account')
  const letter = { margin_type: 2, project_id: project.id, margin_money: 1000, procedure_money: 2 }
  const { data } = await staff('/finance/margin_letter/add', { ...letter, approve_status: 0 })
  const receive = async () =>
    (
      await staff('/finance/letter_receive/add', {
        ...{ ...letter, join_margin: data.id, firm_account: account.id, pay_time: '2026-05-01' },
        approve_status: 1,
      })
    ).data?.id
  const [one, two] = [await receive(), await receive()]
  expect(await trial.approve('margin_letter_receive', one)).toMatchObject({ msg: '操作成功' })
  await staff('/finance/margin_letter/edit', { ...letter, id: data.id, project_id: other.id })
  expect(await trial.approve('margin_letter_receive', two)).toMatchObject({ msg: '保函不属于所选项目' })
})

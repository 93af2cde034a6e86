// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['tender_enroll', 'tender_enroll_receive', 'tender_open_money'] })
const staff = await trial.as('staff')

const approve = async (type: string, id: number) => (await trial.approve(type, id)).msg
const find = async (path: string, search_field: Data): Promise<Data> =>
  (await staff(`${path}/list`, { search_field })).data.list[0]
const look = async (path: string, id: number): Promise<Data> => (await staff(`${path}/look/${id}`)).data

const tender = await find('/tender/project', { project_name: '云溪区职业学校实训楼' })
const account = await find('/finance/account', { name: '集团基本户' })
const subject = await find('/basics/other_exp_subject_type', { name: '报名费' })
const payment = { pay_time: '2026-05-06', firm_account: account.id, funds_type: subject.id }
const moved = async () => {
  const { income, expend } = await look('/finance/account', account.id)
  return { income: income - account.income, expend: expend - account.expend }
}

test('the fee of an enrolment is paid once, either from the enrolment or from the list of fees', async () => {
  const enrolment = await find('/tender/enroll', { project_name: tender.project_name })
  expect(enrolment).toMatchObject({ pay_time: '', btn: { is_pay: true } })
  const pay = async (more = {}) =>
    (await staff('/tender/enroll/pay', { id: enrolment.id, ...payment, ...more })).msg
  expect(await pay({ firm_account: '' })).toBe('请选择支付账户')
  expect(await pay()).toBe('操作成功')
  expect(await pay({ pay_time: '2026-05-07' })).toBe(
    '该项目的报名费已支付或正在申请，如需另付请在报名费缴纳中登记',
  )
  expect(await look('/tender/enroll', enrolment.id)).toMatchObject({
    pay_time: '2026-05-06',
    btn: { is_pay: false },
  })

  const fee = await find('/tender/enroll/money', { project_id: tender.id })
  expect(fee).toMatchObject({ pay_money: '500.00', pay_status: 1, btn: { is_pay: false } })
  expect((await staff('/tender/enroll/money/pay', { id: fee.id, ...payment })).msg).toBe('该报名费已支付')
  expect(await moved()).toEqual({ income: 0, expend: 500 })
})

test('no more of a fee is returned than was paid, and a receipt only pays for one fee', async () => {
  const fee = await find('/tender/enroll/money', { project_id: tender.id })
  const receive = async (receive_money: string) => {
    const receipt = {
      enroll_money_id: fee.id,
      receive_money,
      arrive_time: '2026-05-08',
      firm_account: account.id,
    }
    return staff('/tender/enroll/receive/add', {
      ...receipt,
      tender_id: String(tender.id),
      approve_status: 1,
    })
  }
  expect((await receive('500.01')).msg).toBe('收取金额不能大于报名费未收回金额500.00元')
  const [first, second] = [await receive('500'), await receive('500')]
  expect(await approve('tender_enroll_receive', first.data.id)).toBe('操作成功')
  expect(await approve('tender_enroll_receive', second.data.id)).toBe(
    '收取金额不能大于报名费未收回金额0.00元',
  )
  expect(await moved()).toEqual({ income: 500, expend: 500 })

  const again = {
    tender_id: tender.id,
    payer_name: '代理机构',
    pay_money: '500',
    approve_status: 1,
  }
  const pay = async (enroll_receive_id: number) =>
    (await staff('/tender/enroll/money/add', { ...again, enroll_receive_id })).msg
  expect(await pay(first.data.id)).toBe('所选报名费收取已抵用')
  expect(await pay(second.data.id), 'the receipt isn’t approved').toBe('所选报名费收取尚未审批通过')
})

test('a bid opening sets the result of its tender, and its costs come back in parts, each once', async () => {
  const board = async () => (await staff('/tender/project/chart', {})).data
  const { outbid_tax, tender_total } = await board()
  const before = await moved()
  const won = await find('/basics/tender_type', { name: '已中标' })
  const { data } = await staff('/tender/open_bid/add', {
    ...{ tender_id: String(tender.id), tender_type: String(won.id), approve_status: 1 },
    ...{ clearing_status: '1', clearing_money: '800', funds_type: '' },
  })
  const settle = async (more = {}) =>
    staff('/tender/bid_money/add', {
      ...{ tender_open_id: data.id, clearing_money: '750', clearing_time: '2026-05-09' },
      ...{ firm_account: account.id, clearing_status: '3', approve_status: 1, ...more },
    })
  expect((await settle()).msg).toBe('开标登记审批通过后才能结算')
  expect(await approve('tender_open', data.id)).toBe('操作成功')
  expect((await board()).outbid_tax).toBeCloseTo(outbid_tax + 100 / tender_total, 1)
  expect(await look('/tender/open_bid', data.id)).toMatchObject({ clearing_status: '1' })

  expect((await settle({ firm_account: '' })).msg).toBe('请选择到账账户')
  const state = async () => {
    const { clearing_status, clearing_money } = await look('/tender/open_bid', data.id)
    return [Number(clearing_status), clearing_money]
  }
  const part = { clearing_money: '300' }
  const first = await settle(part)
  expect(await state()).toEqual([2, '800.00'])
  expect((await settle()).msg).toBe('该开标登记已结算300.00元，还可结算500.00元')
  expect(await approve('tender_open_money', first.data.id)).toBe('操作成功')
  expect(await state()).toEqual([1, '300.00'])
  expect((await settle(part)).msg).toBe('这笔到账已登记，请填写本次到账的日期和金额')
  const second = await settle({ clearing_money: '500' })
  expect(await approve('tender_open_money', second.data.id)).toBe('操作成功')
  expect(await state()).toEqual([3, '800.00'])
  expect((await settle()).msg).toBe('该开标登记已结算800.00元，还可结算0.00元')
  const after = await moved()
  expect(after.income - before.income).toBe(800)
})

test('costs that are already back at the bid opening are booked when it is approved', async () => {
  const before = await moved()
  const lost = await find('/basics/tender_type', { name: '未中标' })
  const { data } = await staff('/tender/open_bid/add', {
    ...{ tender_id: tender.id, tender_type: lost.id, approve_status: 1, clearing_status: '3' },
    ...{ clearing_money: '100', clearing_time: '2026-05-10', firm_account: account.id },
  })
  expect(await moved()).toEqual(before)
  await approve('tender_open', data.id)
  expect((await moved()).income).toBe(before.income + 100)
})

test('a bid needs a valid amount and date', async () => {
  const register = async (bid: object) =>
    (await staff('/tender/project/register', { id: tender.id, ...bid })).msg
  expect(await register({ tender_money: '-5' })).toBe('投标金额不能小于0')
  expect(await register({ tender_time: '2026-02-31' })).toBe('投标日期不是有效的日期')
  expect(await register({ tender_money: '36000000', tender_time: '2026-02-28' })).toBe('操作成功')
})

test('a tender can have another fee, with the amount of its own application', async () => {
  const receipt = {
    ...{ tender_id: tender.id, receive_money: '300', arrive_time: '2026-05-08', firm_account: account.id },
    approve_status: 1,
  }
  const { data } = await staff('/tender/enroll/receive/add', receipt)
  await approve('tender_enroll_receive', data.id)
  const fee = { tender_id: tender.id, payer_name: '代理机构', pay_money: '200', approve_status: 1 }
  const { id } = (await staff('/tender/enroll/money/add', { ...fee, enroll_receive_id: data.id })).data
  expect(await look('/tender/enroll/money', id)).toMatchObject({ pay_money: '200.00', approve_status: 1 })
})

test('an enrolment without a tender can have a fee, too', async () => {
  const {
    id: known,
    tender_id,
    ...enrolment
  } = await find('/tender/enroll', {
    project_name: tender.project_name,
  })
  const own = { ...enrolment, project_name: '零星工程邀请招标', approve_status: 1 }
  const { id } = (await staff('/tender/enroll/add', own)).data
  await approve('tender_enroll', id)
  expect((await look('/tender/enroll', id)).btn.is_pay).toBe(true)
  expect((await staff('/tender/enroll/pay', { id, ...payment })).msg).toBe('操作成功')
  expect(await look('/tender/enroll', id)).toMatchObject({ pay_time: '2026-05-06', btn: { is_pay: false } })
  expect(await find('/tender/enroll/money', { payer_name: '' })).toMatchObject({
    project_name: '零星工程邀请招标',
    pay_status: 1,
  })
  expect(await look('/tender/enroll', known)).toMatchObject({ btn: { is_pay: false } })
})

test('the fee of an enrolment doesn’t count for another one of the same tender', async () => {
  const { id: tender_id } = await find('/tender/project', { project_name: '老城区供水管网改造' })
  const { id: _, ...known } = await find('/tender/enroll', { project_name: tender.project_name })
  const enrol = async (): Promise<number> => {
    const { id } = (await staff('/tender/enroll/add', { ...known, tender_id, approve_status: 1 })).data
    await approve('tender_enroll', id)
    return id
  }
  const [first, second] = [await enrol(), await enrol()]
  expect((await staff('/tender/enroll/pay', { id: second, ...payment })).msg).toBe('操作成功')
  expect(await look('/tender/enroll', second)).toMatchObject({ btn: { is_pay: false } })
  expect(await look('/tender/enroll', first)).toMatchObject({ btn: { is_pay: true } })
})

test('a deposit is due when its tender closes, which a later enrolment can postpone', async () => {
  const { id, ...known } = await find('/tender/enroll', { project_name: tender.project_name })
  const deposit = { margin_type: 1, project_id: tender.id, payer_name: '代理机构', margin_money: 1000 }
  const { data } = await staff('/finance/margin_give/add', { ...deposit, approve_status: 1 })
  await approve('margin_give', data.id)
  for (const close_time of ['2026-06-01 09:00:00', '2026-07-01 09:00:00']) {
    const enrolment = { ...known, tender_id: tender.id, close_time, approve_status: 1 }
    await approve('tender_enroll', (await staff('/tender/enroll/add', enrolment)).data.id)
    const { unpaid_list } = (await staff('/finance/overview/statis')).data
    const waiting = unpaid_list.margin_apply.list.find((row: Data) => row.id === data.id)
    expect(waiting).toMatchObject({ close_time })
  }
})

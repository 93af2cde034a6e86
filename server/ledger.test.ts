// @vitest-environment node
import { expect, test } from 'vitest'
import { type Data, sum } from './define'
import { startTrial } from './server.trial'

const trial = await startTrial()
const staff = await trial.as('staff')
const first = async (path: string, search_field = {}): Promise<Data> =>
  (await staff(`/finance/${path}/list`, { search_field })).data.list[0]
const look = async (path: string, { id }: Data): Promise<Data> =>
  (await staff(`/finance/${path}/look/${id}`)).data

const account = await first('account', { name: '集团基本户' })
const lock = (change_status: 0 | 1) =>
  staff('/finance/account/change', { firm_account: account.id, change_status, change_time: '2026-05-01' })

test('an application can only be paid from an unlocked account, and up to its amount', async () => {
  const application = await first('everyday_pay', { approve_status: 99 })
  const waiting = await first('everyday_pay', { approve_status: 1 })
  const pay = async (the_pay_money: unknown, more: Data = {}) => {
    const payment = { the_pay_money, finance_pay_id: application.id, firm_account: account.id, ...more }
    return (await staff(`/finance/bills_pay/${more.id ? 'edit' : 'add'}`, payment)).msg
  }
  expect(application.money).toBe('12400.00')
  expect(await pay(100, { firm_account: '' })).toBe('请选择支付账户')
  expect(await pay(100, { finance_pay_id: waiting.id })).toBe('审批通过后才能支付')
  expect(await pay('12400.01')).toBe('支付金额不能大于未支付金额')
  for (const [pay_time, refusal] of [
    ['', '请输入交易日期'],
    ['zzz', '交易日期不是有效的日期'],
    ['2026-02-31', '交易日期不是有效的日期'],
    ['0226-05-02', '交易日期的年份不正确'],
  ])
    expect(await pay(100, { pay_time })).toBe(refusal)
  expect(await pay('12000.10', { pay_time: '2026-05-02' })).toBe('操作成功')
  expect(await pay('400')).toBe('支付金额不能大于未支付金额')

  await lock(0)
  const payment = await first('bills_pay', { finance_pay_id: application.id })
  expect(await pay('1')).toBe('支付账户已锁定')
  expect(await pay('12000.10', { id: payment.id, remark: '已核对', pay_time: '2026-05-02' })).toBe('操作成功')
  await lock(1)
  expect(await pay('12000.10', { id: payment.id, pay_time: '2026-05-32' })).toBe('交易日期不是有效的日期')

  expect(await look('everyday_pay', application)).toMatchObject({ pay_status: 0, money: '399.90' })
  expect(await pay('12400', { id: payment.id, pay_time: '2026-05-03' })).toBe('操作成功')
  expect(await look('everyday_pay', application)).toMatchObject({
    ...{ paid_money: '12400.00', money: '0.00', pay_status: 1, last_pay_time: '2026-05-03' },
    btn: { is_pay: false },
  })
})

test('a locked account can’t receive money either, and is refused on submission', async () => {
  const other = await first('account', { name: '工程款专户' })
  const submit = async (path: string, record: Data) =>
    (await staff(`/finance/${path}/add`, { ...record, approve_status: 1 })).msg
  const receipt = { receipt_money: 100, receipt_time: '2026-05-02', firm_account: account.id }
  const transfer = {
    out_account: other.id,
    put_account: account.id,
    deploy_money: 1,
    deploy_time: '2026-05-02',
  }
  await lock(0)
  expect(await submit('everyday_receipt', receipt)).toBe('到账账户已锁定')
  expect(await submit('account/deploy', transfer)).toBe('调入账户已锁定')
  await lock(1)
  expect(await submit('everyday_receipt', receipt)).toBe('操作成功')
})

test.each([
  ['margin_receive', { margin_money: '250.50' }],
  ['letter_receive', { margin_money: '800000.00', procedure_money: '250.50' }, 'margin_letter_receive'],
  ['project_receipt', { receipt_money: '250.50' }],
])('%s adds to the income of its account once it is approved', async (path, values, type = path) => {
  const before = await look('account', account)
  const dates = { pay_time: '2026-05-02', receipt_time: '2026-05-02' }
  const receipt = { ...values, ...dates, firm_account: account.id, approve_status: 1 }
  const { id } = (await staff(`/finance/${path}/add`, receipt)).data
  expect(await look('account', account)).toMatchObject({ income: before.income })
  await trial.approve(type, id)
  expect((await look('account', account)).income - before.income).toBeCloseTo(250.5)
})

test('a transfer takes from one account what the other gets, and balances are sums of the ledger', async () => {
  const other = await first('account', { name: '工程款专户' })
  const transfer = { out_account: other.id, put_account: account.id, deploy_money: '0.10', approve_status: 1 }
  const send = (more: Data = {}) =>
    staff('/finance/account/deploy/add', { ...transfer, deploy_time: '2026-05-01', ...more })
  expect((await send({ put_account: other.id })).msg).toBe('调出账户和调入账户不能相同')
  const { data } = await send()
  await trial.approve('firm_account_deploy', data.id)

  const ledger = async (search_field: Data): Promise<Data[]> =>
    (await staff('/finance/account/trade/list', { page: 1, page_size: 999, search_field })).data.list
  const moved = (await ledger({})).filter(trade => trade.bills_id === data.id)
  expect(moved.map(trade => [trade.firm_account, trade.trade_money])).toEqual(
    expect.arrayContaining([
      [other.id, '-0.10'],
      [account.id, '0.10'],
    ]),
  )
  for (const { id } of [account, other]) {
    const [received, paid] = await Promise.all(
      ['1', '2'].map(async trade_type => sum(await ledger({ firm_account: id, trade_type }), 'trade_money')),
    )
    expect(await look('account', { id })).toMatchObject({ income: received, expend: paid?.replace('-', '') })
  }
})

test('the ledger can be searched by a subject, including those below it, and by all subjects of a kind', async () => {
  const find = async (funds_type: unknown): Promise<string[]> => {
    const { data } = await staff('/finance/account/trade/list', { search_field: { funds_type } })
    return [...new Set<string>(data.list.map((trade: Data) => trade.funds_type_name))].sort()
  }
  const kinds = (await staff('/basics/type/all', { type: ['pro_exp_subject_type'] })).data
  const material = kinds[0].children.find(({ name }: Data) => name === '材料费')
  expect(await find(material.id)).toEqual(['混凝土款', '钢材款'].sort())
  expect(await find(material.children[0].id)).toEqual(['钢材款'])
  expect(await find(100_001)).toEqual(expect.arrayContaining(['混凝土款', '劳务进度款']))
  expect(await find(99_998)).toEqual([])
})

test('the board of a project shows positive totals of money received and paid and of invoices', async () => {
  const projects = await staff('/project/project/list', { search_field: { project_name: '临江新城三期' } })
  const [{ id }] = projects.data.list
  const water = (await staff('/project/project/statis/water/list', { project_id: id, type: 2 })).data.list
  const paid = [
    { trade_money: '2800000.00', funds_type_name: '钢材款', marking: 'project_pay' },
    { trade_money: '1890000.00', trade_object: '鼎石混凝土有限公司', firm_account_name: '工程款专户' },
  ]
  expect(water).toEqual(expect.arrayContaining(paid.map(entry => expect.objectContaining(entry))))
  const trades = (await staff('/project/project/statis/trade_type', { id })).data
  expect(trades).toMatchObject({
    pro_inc_subject_type: { total_money: '40650000.50' },
    pro_exp_subject_type: { total_money: sum(water, 'trade_money') },
  })
  const invoices = (await staff('/project/project/statis/invoice/list', { project_id: id })).data
  expect(invoices.open_money).toBe('31050000.00')
})

test('amounts in yuan are stored with two decimals, however they were typed', async () => {
  const { data } = await staff('/finance/open_invoice/add', { invoice_money: '5000', invoice_title: '' })
  expect(await look('open_invoice', data)).toMatchObject({ invoice_money: '5000.00', title: '_5000.00' })
  const reimburse_list = [{ content: '测量', the_money: 0.5 }]
  const claim = (await staff('/finance/firm_reimburse_pay/add', { reimburse_list })).data
  expect((await look('firm_reimburse_pay', claim)).reimburse_list).toMatchObject([{ the_money: '0.50' }])
})

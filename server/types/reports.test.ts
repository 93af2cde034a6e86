// @vitest-environment node
import { expect, test } from 'vitest'
import { amount, type Data, day, sum } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial()
const admin = await trial.as('admin')
const ask = async (path: string, body: object = {}): Promise<Data> =>
  (await admin(`/finance/${path}`, body)).data
const report = async (name: string, body: object = {}): Promise<Data[]> =>
  (await ask(`report/finance/${name}/list`, { page: 1, page_size: 9999, ...body })).list

test('the monthly figures on the board match the reports', async () => {
  const asked = { year: day(-60).slice(0, 4) }
  const { water_data } = await ask('overview/statis', asked)
  const months = Array.from({ length: 12 }, (_, index) => index + 1)
  for (const [flow, side] of [
    ['receipt_info', 'inc'],
    ['pay_info', 'exp'],
  ] as const) {
    const subjects = [
      ...((await ask(`report/operate/pro_${side}/list`, asked)) as Data[]),
      ...((await ask(`report/operate/other_${side}/list`, asked)) as Data[]),
    ].map(({ money_list }) => money_list)
    const reported = Object.fromEntries(months.map(month => [month, sum(subjects, String(month))]))
    expect(water_data[flow]).toEqual(reported)
    expect(Object.values(reported).some(money => Number(money) > 0)).toBe(true)
  }
})

test('money from before the company used the system is reported separately', async () => {
  const board = (source: number) => ask('report/operate/board/list', { type: 1, source })
  const income = async (source: number): Promise<Data[]> => (await board(source)).inc_fund.list
  expect(await income(2)).toEqual([{ name: '进度款', money: '14800000.00' }])
  expect((await income(1)).find(({ name }) => name === '进度款')?.money).toBe('31000000.50')
  const { inc_fund, water_list } = await board(3)
  expect([inc_fund.list, water_list]).toEqual([[], {}])
})

test('a paid application disappears from the board, and counts for its contract and supplier', async () => {
  const [contract] = await report('buyer_con', { contract_name: '塔吊' })
  const [application] = (await ask('project_pay/list', { search_field: { contract_id: contract?.id } })).list
  const [account] = (await ask('account/list', { search_field: { name: '工程款专户' } })).list
  const figures = async () => {
    const [{ pay_money, not_pay_money } = {}] = await report('buyer_con', { contract_name: '塔吊' })
    const [{ paid_money } = {}] = await report('btype_col', { name: '力合机械' })
    const { unpaid_list } = await ask('overview/statis')
    const waits = unpaid_list.pay_apply.list.find(({ id }: Data) => id === application.id)
    return { contract: pay_money, open: not_pay_money, supplier: paid_money, waits: waits?.wait_money }
  }
  expect(await figures()).toEqual({
    ...{ contract: '96000.00', open: '96000.00', supplier: '96000.00', waits: '96000.00' },
  })
  const payment = { finance_pay_id: application.id, firm_account: account.id, the_pay_money: '96000' }
  await ask('bills_pay/add', { ...payment, pay_time: day() })
  expect(await figures()).toEqual({ contract: '192000.00', open: '0.00', supplier: '192000.00' })
})

test.each([
  [{}, ['1865000.00', '0.00', '250000.00', '50000.00']],
  [
    { start_time: `${day(-12)} 00:00:00`, end_time: `${day(-12)} 23:59:59` },
    ['0.00', '0.00', '0.00', '50000.00'],
  ],
  [{ start_time: `${day(-11)} 00:00:00` }, undefined],
  [{ firm_id: '1', property: '0' }, ['1865000.00', '0.00', '250000.00', '50000.00']],
  [{ firm_id: '2' }, undefined],
])('the deposits of a project within %j', async (search, sums) => {
  const [row] = await report('pro_mar', { project_name: '三期安置房', ...search })
  expect(row && ['mar_pay', 'mar_pay_ret', 'mar_rec', 'mar_ret'].map(field => row[field])).toEqual(sums)
})

test('the board of a project splits its money by contract, and lists its invoices', async () => {
  const { list } = await ask('overview/pro_inc_exp/list')
  const [{ id }] = list
  const project = (await admin(`/project/project/look/${id}`)).data
  const figures = (await admin(`/project/project/statis/board/${id}`)).data
  const contracts = await report('build_con', { project_id: id })
  expect(figures).toMatchObject({
    construction_contract: sum(contracts, 'contract_money_alter'),
    receipt_money: { con_money: sum(contracts, 'rece_money') },
    open_invoice: { con_money: sum(contracts, 'open_invc'), money: '0.00' },
  })
  const income = figures.water_list.pro_inc_subject_type.total_money
  const rate = amount(income).div(figures.construction_contract).times(100).toDecimalPlaces(2).toNumber()
  expect(project.returned_rate).toBe(rate)

  const invoices = async (more: object) =>
    (await admin('/project/project/statis/invoice/list', { project_id: id, ...more })).data.list
  expect(sum(await invoices({ bills_type: 1 }), 'invoice_money')).toBe(figures.open_invoice.con_money)
  expect(await invoices({ bills_type: 1, start_time: day(-1), end_time: day() })).toEqual([])
})

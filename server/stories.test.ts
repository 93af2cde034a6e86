// @vitest-environment node
import { expect, test } from 'vitest'
import { amount, type Data, sum } from './define'
import { kinds } from './kinds'
import { startTrial } from './trial'

const trial = await startTrial()
const admin = await trial.as('admin')
const list = async (path: string, search_field: object = {}): Promise<Data[]> =>
  (await admin(`${path}/list`, { page: 1, page_size: 9999, search_field })).data?.list ?? []
const approved = (path: string, search_field: object = {}) =>
  list(path, { approve_status: 99, ...search_field })

test('nothing in the first company refers to what came later', async () => {
  const all = new Map<string, Data>()
  const stories = [...kinds.values()].filter(kind => kind.api.length && !kind.shared)
  for (const { api, marking } of stories)
    for (const record of await list(String(api[0]))) all.set(String(record.id), { ...record, marking })
  const late = [...all.values()].flatMap(record =>
    (kinds.get(record.marking)?.references ?? []).flatMap(({ field, to }) => {
      const other = all.get(String(record[field]))
      const isLater = other?.marking === to && other.createtime > record.createtime
      return isLater ? `${record.marking} of ${record.createtime}: ${field} of ${other.createtime}` : []
    }),
  )
  expect(late).toEqual([])
})

test('the boards, reports and lists tell the same of each project, which pays for what it builds', async () => {
  const overview = await list('/finance/overview/pro_inc_exp')
  for (const { id, project_name } of await approved('/project/project')) {
    const board = (await admin(`/project/project/statis/board/${id}`)).data
    const ofProject = (path: string) => approved(path, { project_id: id })
    const built = await ofProject('/finance/report/finance/build_con')
    const bought = await ofProject('/finance/report/finance/buyer_con')
    const receipts = await ofProject('/finance/project_receipt')
    const payments = await ofProject('/finance/project_pay')
    const [income, expense] = ['pro_inc_subject_type', 'pro_exp_subject_type'].map(
      subjects => board.water_list[subjects].total_money,
    )
    expect(
      overview.find(project => project.id === id),
      project_name,
    ).toMatchObject({
      inc_money: income,
      exp_money: expense,
    })
    expect(board, project_name).toMatchObject({
      construction_contract: sum(built, 'contract_money_alter'),
      procurement_contract: sum(bought, 'contract_money_alter'),
      receipt_money: { con_money: sum(receipts, 'receipt_money') },
      pay_money: { con_money: sum(payments, 'paid_money') },
    })
    expect(Number(income) > 0, project_name).toBe(Number(expense) > 0)
    for (const { contract_id, payer_unit_name, last_pay_time } of payments)
      expect(
        bought.find(contract => contract.id === contract_id)?.signer_time < last_pay_time,
        `${payer_unit_name} is paid after the contract was signed`,
      ).toBe(true)
  }
})

test('each account holds what its trades add up to, and never less than nothing', async () => {
  for (const { id, name, start_money, income, expend } of await list('/finance/account')) {
    const trades = await list('/finance/account/trade', { firm_account: id })
    expect(sum(trades, 'trade_money'), name).toBe(amount(income).minus(expend).toFixed(2))
    let held = amount(start_money)
    for (const { trade_money } of trades.toReversed()) {
      held = held.plus(trade_money)
      expect(held.toNumber(), name).toBeGreaterThanOrEqual(0)
    }
  }
})

test('the reports on materials add up to the stock, and the work of teams to their wages', async () => {
  const kinds = ['plan', 'buy', 'put', 'out']
  const reports = await Promise.all(
    kinds.map(async kind => (await admin(`/project/material/report/${kind}`, { page_size: 9999 })).data.list),
  )
  const stock: Data[] = (await admin('/project/material/stock', { page_size: 9999 })).data.list
  expect(stock.length).toBeGreaterThan(0)
  for (const { project_id, material_id, name, ...held } of stock)
    for (const [place, kind] of kinds.entries()) {
      const lines = reports[place].filter(
        (line: Data) => line.project_id === project_id && line.material_id === material_id,
      )
      expect(amount(sum(lines, `${kind}_count`)).toNumber(), `${kind} ${name}`).toBe(held[`${kind}_count`])
    }

  for (const { id, team_name } of await list('/labourservice/team')) {
    const wages = (await admin('/labourservice/team/statis/project', { team_id: id })).data
    const work = await approved('/labourservice/register', { team_id: id })
    expect(wages.total_total_wage, team_name).toBe(sum(work, 'total_wage_money'))
  }
})

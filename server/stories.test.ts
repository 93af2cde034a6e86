// @vitest-environment node
import { expect, test } from 'vitest'
import { amount, type Data, day, sum } from './define'
import { kinds } from './kinds'
import { startTrial } from './server.trial'

const trial = await startTrial()
const admin = await trial.as('admin')
const list = async (path: string, search_field: object = {}): Promise<Data[]> =>
  (await admin(`${path}/list`, { page: 1, page_size: 9999, search_field })).data?.list ?? []
const approved = (path: string, search_field: object = {}) =>
  list(path, { approve_status: 99, ...search_field })

test('no seed refers to a record that was created later', async () => {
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

test('boards, reports and lists agree on each project, and projects with income have expenses', async () => {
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

test('the balance of each account is the sum of its trades, and never negative', async () => {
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

test('material reports add up to the stock, and registered work to the wages of teams', async () => {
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

  const ofTeams: Data[] = []
  for (const { id, team_name } of await list('/labourservice/team')) {
    const wages = (await admin('/labourservice/team/statis/project', { team_id: id })).data
    ofTeams.push(wages)
    const work = await approved('/labourservice/register', { team_id: id })
    expect(wages.total_total_wage, team_name).toBe(sum(work, 'total_wage_money'))
  }
  const workers = await list('/labourservice/roster')
  for (const [ofTeam, ofWorker] of Object.entries({
    total_total_wage: 'total_wage',
    total_paid_wage: 'total_money',
  }))
    expect(sum(ofTeams, ofTeam)).toBe(sum(workers, ofWorker))
})

/** Moves money in unusual ways that forms allow, for the group and for one of its companies. */
async function oddBusiness() {
  const branch = await trial.as('13800010020')
  const enter = async (path: string, record: object, user = admin): Promise<number> => {
    const { data, msg } = await user(`${path}/add`, { ...record, approve_status: 1 })
    expect(msg, path).toBe('操作成功')
    const kind = [...kinds.values()].find(({ api }) => api.includes(path))
    expect(await trial.approve(String(kind?.marking), data.id), path).toMatchObject({ code: 200 })
    return data.id
  }
  const done = async (path: string, body: object) =>
    expect((await admin(path, body)).msg, path).toBe('操作成功')
  const [project] = await approved('/project/project', { project_name: '三期安置房' })
  const accounts = await approved('/finance/account')
  const [firm_account, other] = accounts.map(({ id }) => id)
  const [project_id, date] = [project?.id, day()]
  const pay = (finance_pay_id: number, the_pay_money: number, from = firm_account) =>
    done('/finance/bills_pay/add', { finance_pay_id, the_pay_money, firm_account: from, pay_time: date })

  const imprest_id = await enter('/finance/imprest_apply', { project_id, apply_money: 5000 }, branch)
  await done('/finance/imprest_apply/pay_add', {
    ...{ imprest_id, the_pay_money: 1234.5, firm_account, pay_time: date },
  })
  await enter('/finance/imprest_refund', { imprest_id, refund_money: 34.5, firm_account })
  const reimburse_list = [{ content: '测量', the_money: 333.33, happen_time: date }]
  await pay(
    await enter('/finance/project_reimburse_pay', { project_id, reimburse_list }, branch),
    100.01,
    other,
  )
  await pay(await enter('/finance/project_pay', { project_id, pay_money: 888 }), 88)
  await pay(await enter('/finance/everyday_pay', { pay_money: 12.3 }), 12.3, other)

  const receipt = { receipt_money: 5555.5, receipt_time: date, firm_account }
  await enter('/finance/project_receipt', { ...receipt, project_id })
  await enter('/finance/everyday_receipt', { ...receipt, firm_account: other })
  const fee = { margin_type: 2, project_id, margin_money: 1000, procedure_money: 12.34 }
  await enter('/finance/letter_receive', { ...fee, firm_account, pay_time: date })
  const transfer = { out_account: firm_account, put_account: other, deploy_money: 50, deploy_time: date }
  await enter('/finance/account/deploy', transfer)

  const [sheet] = await approved('/oawork/staff_salary', { grant_status: 0 })
  await done('/oawork/staff_salary/pay', { id: sheet?.id, pay_time: date, firm_account })
  const [wages] = await approved('/labourservice/payment', { paid_status: 1 })
  for (const pay_btype of [0, 1])
    await done('/labourservice/payment/pay/add', {
      ...{ payment_id: wages?.id, pay_btype, pay_time: date, firm_account },
      item: [{ roster_id: wages?.item[0].roster_id, this_paid_money: 10 }],
    })
  const [request] = await approved('/finance/open_invoice', { status: 0 })
  await done('/finance/open_invoice/register', {
    ...{ id: request?.id, invoice_time: date, invoice_item: [{ total_money: '1000.10' }] },
  })
}

/** Deletes all that can be deleted. */
async function clearUp() {
  for (const { api, calls } of kinds.values()) {
    if (!api.length || calls?.list !== undefined || calls?.del === false) continue
    const path = `${api[0]}/${calls?.del ?? 'del'}`
    for (const { id, btn } of await list(String(api[0]))) {
      if (!btn?.is_del) continue
      const ids = calls?.deletes === 'nested' ? { ids: id } : id
      const { msg } = calls?.deletes === 'path' ? await admin(`${path}/${id}`) : await admin(path, { ids })
      expect(msg, path).toBe('删除成功')
    }
  }
}

test.each([
  ['a day of unusual business', oddBusiness],
  ['deleting everything that can be deleted', clearUp],
])('boards and reports agree after %s, for the group and for each of its companies', async (_, happens) => {
  await happens()
  const year = day().slice(0, 4)
  const total = (rows: Data[], ...fields: string[]) =>
    fields.reduce((all, field) => all.plus(sum(rows, field)), amount(0)).toFixed(2)
  const ofYear = (rows: Data[], field: string) => rows.filter(row => String(row[field]).startsWith(year))

  for (const firm_id of ['', 1, 2, 3]) {
    const ask = async (path: string, body: object = {}) => (await admin(path, { firm_id, ...body })).data
    const report = async (name: string): Promise<Data[]> => (await ask(`/finance/report/${name}/list`)).list
    const lists = async (...paths: string[]) =>
      (await Promise.all(paths.map(path => approved(`/finance/${path}`, { firm_id })))).flat()
    const board = await ask('/finance/overview/statis', { year })
    const flow = (name: string) => total([board.water_data[name]], ...Object.keys(board.water_data[name]))

    // Transfers between accounts are neither income nor expenses.
    const trades = await list('/finance/account/trade')
    const ofFirm = firm_id === '' || firm_id === 1 ? trades : []
    expect(await list('/finance/account/trade', { firm_id }), 'All accounts are the group’s').toEqual(ofFirm)
    const paths = [...new Set(trades.map(({ marking }) => String(kinds.get(marking)?.api[0])))]
    const business = (await Promise.all(paths.map(path => list(path, { firm_id }))))
      .flat()
      .map(({ id }) => id)
    const moved = ofYear(trades, 'trade_time').filter(
      ({ marking, bills_id }) => marking !== 'firm_account_deploy' && business.includes(bills_id),
    )
    for (const [name, side, sign] of [
      ['receipt_info', 'inc', 1],
      ['pay_info', 'exp', -1],
    ] as const) {
      const rows = moved.map(({ trade_money }) => ({ money: Math.max(0, sign * trade_money) }))
      const subjects = ['pro', 'other'].map(kind =>
        ask(`/finance/report/operate/${kind}_${side}/list`, { year }),
      )
      const told = [flow(name), total((await Promise.all(subjects)).flat(), 'money_total')]
      expect(told, `${name} of ${firm_id}`).toEqual([total(rows, 'money'), total(rows, 'money')])
    }
    const issued = ofYear(await lists('open_invoice'), 'invoice_time')
    const received = ofYear(await lists('receive_invoice'), 'invoice_time')
    expect([flow('invoice_open'), flow('invoice_gather')]).toEqual([
      total(issued, 'issued_money'),
      total(received, 'invoice_money'),
    ])

    const claims = await lists('project_reimburse_pay', 'firm_reimburse_pay')
    const applications = [...claims, ...(await lists('project_pay', 'everyday_pay'))]
    const advances = await lists('imprest_apply')
    const { pay_apply, imprest_apply } = board.unpaid_list
    expect([total(pay_apply.list, 'wait_money'), total(imprest_apply.list, 'wait_money')]).toEqual([
      total(applications, 'money'),
      total(advances, 'money'),
    ])
    for (const name of ['cre_imp', 'pro_imp']) {
      const rows = await report(`finance/${name}`)
      for (const field of ['paid_money', 'redund_money', 'deduction_money'])
        expect(total(rows, field), `${field} of ${firm_id}`).toBe(total(advances, field))
    }
    const reported = [...(await report('finance/pro_rei')), ...(await report('finance/fir_rei'))]
    expect(total(reported, 'paid_money')).toBe(total(claims, 'paid_money'))
  }
})

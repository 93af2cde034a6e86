import dayjs from 'dayjs'
import { amount, type Call, type Data, defineCalls, sum } from '../define'
import { type BillType, bills, type Entry, entriesOfFirm, ofFirm } from '../ledger'
import { outcomes } from './tenderBoard'

/* Reports on the company's money, calculated from its ledger. */

type Flow = Pick<Entry, 'date' | 'in' | 'out' | 'group' | 'subject'>

/** Groups movements by the subjects of a dictionary. Those without a subject come last. */
function bySubject(call: Call, group: string, flows: readonly Flow[]) {
  const moved = new Map<string, Flow[]>(call.all(group).map(({ name }) => [name, []]))
  for (const flow of flows) {
    if (flow.group !== group) continue
    const name = call.names(group, flow.subject) || '未选款项类型'
    moved.set(name, [...(moved.get(name) ?? []), flow])
  }
  return [...moved].flatMap(([name, moved]) => (moved.length ? { name, moved } : []))
}

/** The income or expenses of a year by subject, with the sum of each month. */
const yearly = (group: string, side: 'in' | 'out') => (call: Call) => {
  const year = `${call.body.year || call.now.slice(0, 4)}-`
  const asked = entriesOfFirm(call).filter(({ date }) => date.startsWith(year))
  return bySubject(call, group, asked).map(({ name, moved }) => {
    const inMonth = (month: number) => moved.filter(({ date }) => Number(date.slice(5, 7)) === month)
    const months = Array.from({ length: 12 }, (_, index) => [index + 1, sum(inMonth(index + 1), side)])
    return { name, money_total: sum(moved, side), money_list: Object.fromEntries(months) }
  })
}

/** How many records hold each value of a field. */
function count(records: readonly Data[], field: string) {
  const found = new Map<string, number>()
  for (const record of records) {
    const value = String(record[field] ?? '')
    if (value) found.set(value, (found.get(value) ?? 0) + 1)
  }
  return [...found]
}

const isMonth = (month: string) => /^20\d\d-(0[1-9]|1[0-2])$/.test(month)
function monthsBetween(first = '', last = '') {
  const months: string[] = []
  for (let month = first; isMonth(month) && month <= last; ) {
    months.push(month)
    month = dayjs(`${month}-01`).add(1, 'month').format('YYYY-MM')
  }
  return months
}

/** The figures of the whole business, either for projects or for everyday business: their subjects differ. */
function board(call: Call) {
  const { type, start_time = '', end_time = '' } = call.body
  const source = String(call.body.source || 1)
  const isOfFirm = ofFirm(call)
  const approved = (marking: string) => call.all(marking, { approve_status: 99 }).filter(isOfFirm)
  const isWithin = ({ date }: { date: string }) =>
    date >= String(start_time).slice(0, 10) && (!end_time || date <= String(end_time).slice(0, 10))
  const kind = String(type) === '2' ? 'other' : 'pro'

  // Money from before the company used this system isn't in the ledger, only in these records.
  const notes = (marking: string, group: string, side: 'in' | 'out') =>
    approved(marking).map(({ trade_time, funds_type, money }) => ({
      ...{ date: String(trade_time), in: '', out: '', group, subject: Number(funds_type) },
      [side]: money,
    }))
  const noted = () => [
    ...notes('history_receipt', 'pro_inc_subject_type', 'in'),
    ...notes('history_payment', 'pro_exp_subject_type', 'out'),
  ]
  const moved = (source === '1' ? entriesOfFirm(call) : source === '2' ? noted() : []).filter(isWithin)
  const income = bySubject(call, `${kind}_inc_subject_type`, moved)
  const expense = bySubject(call, `${kind}_exp_subject_type`, moved)
  const ranked = (found: typeof income, side: 'in' | 'out') =>
    found
      .map(({ name, moved }) => ({ name, money: sum(moved, side) }))
      .toSorted((a, b) => Number(b.money) - Number(a.money))

  const invoices = (marking: BillType) =>
    (kind === 'pro' && source === '1' ? bills(call, marking) : []).filter(
      bill => isWithin(bill) && isOfFirm(bill.record),
    )
  const flows = {
    receipt_money: income.flatMap(({ moved }) => moved.map(entry => ({ date: entry.date, money: entry.in }))),
    inv_money: invoices('open_invoice'),
    pay_money: expense.flatMap(({ moved }) => moved.map(entry => ({ date: entry.date, money: entry.out }))),
    rec_money: invoices('receive_invoice'),
  }
  const monthOf = ({ date }: { date: string }) => date.slice(0, 7)
  const found = Object.values(flows).flat().map(monthOf).filter(isMonth).sort()
  const nothing = Object.fromEntries(Object.keys(flows).map(field => [field, '0.00']))
  const water_list: Data = Object.fromEntries(
    monthsBetween(found[0], found.at(-1)).map(month => [month, { ...nothing }]),
  )
  for (const [field, moved] of Object.entries(flows))
    for (const one of moved) {
      const month = water_list[monthOf(one)]
      if (month) month[field] = amount(month[field]).plus(amount(one.money)).toFixed(2)
    }

  const projects = approved('project_list')
  return {
    property: {
      joint: projects.filter(({ property }) => Number(property) === 1).length,
      self: projects.filter(({ property }) => Number(property) === 0).length,
    },
    project_status: count(projects, 'project_status').map(([project_status, num]) => ({
      project_status,
      num,
    })),
    project_type: count(projects, 'project_type_name').map(([name, num]) => ({ name, num })),
    tender_type: outcomes(approved('tender_project')),
    water_list,
    inc_fund: { list: ranked(income, 'in') },
    exp_fund: { list: ranked(expense, 'out') },
  }
}

export default defineCalls({
  '/finance/report/operate/board/list': ['statement/operate/manageBoard', board],
  '/finance/report/operate/pro_inc/list': ['statement/operate/proInc', yearly('pro_inc_subject_type', 'in')],
  '/finance/report/operate/pro_exp/list': ['statement/operate/proExp', yearly('pro_exp_subject_type', 'out')],
  '/finance/report/operate/other_inc/list': [
    'statement/operate/otherInc',
    yearly('other_inc_subject_type', 'in'),
  ],
  '/finance/report/operate/other_exp/list': [
    'statement/operate/otherExp',
    yearly('other_exp_subject_type', 'out'),
  ],
})

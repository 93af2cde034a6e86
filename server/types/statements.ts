import dayjs from 'dayjs'
import { type Call, type Data, defineCalls, sum } from '../define'
import { type Entry, entries, invoiced, ofFirm } from '../ledger'

/* The reports on the company's money, worked out from its ledger. */

/** The subjects under which money came in or went out in a year, with the sum of each month. */
const bySubject = (subjects: string, side: 'in' | 'out') => (call: Call) => {
  const year = `${call.body.year || call.now.slice(0, 4)}-`
  const isOfFirm = ofFirm(call)
  const isAsked = ({ cause, date }: Entry) => date.startsWith(year) && isOfFirm(cause)
  return call.all(subjects).flatMap(({ id, name }) => {
    const moved = entries(call, 'subject', id).filter(isAsked)
    const inMonth = (month: number) => moved.filter(({ date }) => Number(date.slice(5, 7)) === month)
    const months = Array.from({ length: 12 }, (_, index) => [index + 1, sum(inMonth(index + 1), side)])
    return moved.length ? { name, money_total: sum(moved, side), money_list: Object.fromEntries(months) } : []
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

function monthsBetween(first = '', last = '') {
  const months: string[] = []
  for (let month = first; month && month <= last; ) {
    months.push(month)
    month = dayjs(`${month}-01`).add(1, 'month').format('YYYY-MM')
  }
  return months
}

type Flow = Pick<Entry, 'date' | 'in' | 'out'>

/** The figures of the whole business. Projects and everyday business have subjects of their own. */
function board(call: Call) {
  const { type, source, start_time = '', end_time = '' } = call.body
  const isOfFirm = ofFirm(call)
  const approved = (marking: string) => call.all(marking, { approve_status: 99 }).filter(isOfFirm)
  const isWithin = (date: unknown) => {
    const day = String(date ?? '')
    return day >= String(start_time).slice(0, 10) && (!end_time || day <= String(end_time).slice(0, 10))
  }
  const subjects = String(type) === '2' ? 'other' : 'pro'
  const isAsked = ({ cause, date }: Entry) => isWithin(date) && isOfFirm(cause)
  // The money of the ledger (1) follows from applications; from before (2) there are only notes.
  const ledger = (subject: unknown) => entries(call, 'subject', subject).filter(isAsked)
  const notes = (marking: string, side: 'in' | 'out') => (funds_type: unknown) =>
    call
      .all(marking, { funds_type })
      .filter(note => isWithin(note.trade_time) && isOfFirm(note))
      .map(note => ({ date: String(note.trade_time), in: '', out: '', [side]: note.money }))
  const bySubject = (way: 'inc' | 'exp', earlier: (subject: unknown) => Flow[]) => {
    const moved = { 1: ledger, 2: earlier }[String(source || 1)] ?? (() => [])
    return call
      .all(`${subjects}_${way}_subject_type`)
      .map(({ id, name }): { name: string; moved: Flow[] } => ({ name, moved: moved(id) }))
  }
  const income = bySubject('inc', notes('history_receipt', 'in'))
  const expense = bySubject('exp', notes('history_payment', 'out'))
  const ranked = (found: typeof income, side: 'in' | 'out') =>
    found
      .filter(({ moved }) => moved.length)
      .map(({ name, moved }) => ({ name, money: sum(moved, side) }))
      .toSorted((a, b) => Number(b.money) - Number(a.money))

  const invoices = (marking: 'open_invoice' | 'receive_invoice') =>
    (subjects === 'pro' ? invoiced(call, marking) : []).filter(
      ({ record, date }) => isWithin(date) && isOfFirm(record),
    )
  const flows = {
    receipt_money: income.flatMap(({ moved }) => moved.map(entry => ({ date: entry.date, money: entry.in }))),
    inv_money: invoices('open_invoice'),
    pay_money: expense.flatMap(({ moved }) => moved.map(entry => ({ date: entry.date, money: entry.out }))),
    rec_money: invoices('receive_invoice'),
  }
  const monthOf = ({ date }: { date: string }) => date.slice(0, 7)
  const found = Object.values(flows).flat().map(monthOf).sort()
  const months = monthsBetween(found[0], found.at(-1))
  const inMonth = (month: string) =>
    Object.entries(flows).map(([field, moved]) => [
      field,
      sum(
        moved.filter(one => monthOf(one) === month),
        'money',
      ),
    ])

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
    tender_type: count(approved('tender_project'), 'tender_type_name').map(([name, count]) => ({
      name,
      count,
    })),
    water_list: Object.fromEntries(months.map(month => [month, Object.fromEntries(inMonth(month))])),
    inc_fund: { list: ranked(income, 'in') },
    exp_fund: { list: ranked(expense, 'out') },
  }
}

export default defineCalls({
  '/finance/report/operate/board/list': ['statement/operate/manageBoard', board],
  '/finance/report/operate/pro_inc/list': [
    'statement/operate/proInc',
    bySubject('pro_inc_subject_type', 'in'),
  ],
  '/finance/report/operate/pro_exp/list': [
    'statement/operate/proExp',
    bySubject('pro_exp_subject_type', 'out'),
  ],
  '/finance/report/operate/other_inc/list': [
    'statement/operate/otherInc',
    bySubject('other_inc_subject_type', 'in'),
  ],
  '/finance/report/operate/other_exp/list': [
    'statement/operate/otherExp',
    bySubject('other_exp_subject_type', 'out'),
  ],
})

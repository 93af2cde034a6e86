import { type Call, type Data, defineCalls, sum } from '../define'
import { type Entry, entries } from '../ledger'

/* The reports on the company's money, worked out from its ledger. */

/** The subjects under which money came in or went out in a year, with the sum of each month. */
const bySubject = (subjects: string, side: 'in' | 'out') => (call: Call) => {
  const { firm_id, year } = call.body
  const isAsked = ({ cause, date }: Entry) =>
    date.startsWith(`${year || call.now.slice(0, 4)}-`) &&
    (!firm_id || String(cause.firm_id) === String(firm_id))
  return call.all(subjects).flatMap(({ id, name }) => {
    const moved = entries(call, 'subject', id).filter(isAsked)
    const inMonth = (month: number) => moved.filter(({ date }) => Number(date.slice(5, 7)) === month)
    const months = Array.from({ length: 12 }, (_, index) => [index + 1, sum(inMonth(index + 1), side)])
    return moved.length ? { name, money_total: sum(moved, side), money_list: Object.fromEntries(months) } : []
  })
}

const described = [
  'id',
  'project_name',
  'firm_id',
  'property',
  'project_status',
  'principal',
  'principal_name',
  'owner_unit',
  'owner_unit_name',
]

/** Field of the answer → the type whose records moved the money, and the way it went. */
type Sums = { readonly [field: string]: readonly [marking: string, side: 'in' | 'out'] }
const deposits: Sums = {
  mar_pay: ['margin_give', 'out'],
  mar_pay_ret: ['margin_give', 'in'],
  mar_rec: ['margin_receive', 'in'],
  mar_ret: ['margin_return', 'out'],
  mar_let: ['margin_letter_receive', 'in'],
  mar_let_pre: ['margin_letter', 'out'],
}

/** The projects for which such money moved in the time that is searched for, with their sums. */
const byProject = (projects: string, sums: Sums) => (call: Call) => {
  const { start_time = '', end_time = '', ...request } = call.body
  const [first, last] = [String(start_time).slice(0, 10), String(end_time).slice(0, 10)]
  const types = Object.values(sums).map(([marking]) => marking)
  const rows = call.all(projects, { approve_status: 99 }).flatMap(project => {
    const moved = entries(call, 'project', project.id).filter(
      ({ marking, date }) => types.includes(marking) && date >= first && (!last || date <= last),
    )
    const total = ([marking, side]: Sums[string]) =>
      sum(
        moved.filter(entry => entry.marking === marking),
        side,
      )
    return moved.length
      ? Object.fromEntries<Data>([
          ...described.map(field => [field, project[field]] as const),
          ...Object.entries(sums).map(([field, of]) => [field, total(of)] as const),
        ])
      : []
  })
  return call.page(rows, request)
}

export default defineCalls({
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
  '/finance/report/finance/pro_mar/list': ['statement/finance/proMar', byProject('project_list', deposits)],
})

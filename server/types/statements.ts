import { type Call, type Data, defineCalls, linesOf, sum } from '../define'

/* The reports on the company's money. Their figures are worked out from the records that moved it. */

/** Money that came in or went out. */
interface Movement {
  firm_id: unknown
  project_id: unknown
  /** Its subject. */
  funds_type: unknown
  money: unknown
  time: string
}
type Movements = (call: Call) => Movement[]

const movement = (record: Data, money: unknown, time: unknown): Movement => {
  const { firm_id, project_id, funds_type } = record
  return { firm_id, project_id, funds_type, money, time: String(time ?? '') }
}

/** Approved records, with the fields that hold their amount and their day. */
const moved =
  (marking: string, money: string, time: string): Movements =>
  call =>
    call.all(marking, { approve_status: 99 }).map(record => movement(record, record[money], record[time]))

/** Approved records that list when their amount went out, or came back. */
const listed =
  (marking: string, money: string, list: 'pay_list' | 'return_list'): Movements =>
  call =>
    call.all(marking, { approve_status: 99 }).flatMap(record =>
      linesOf(record[list]).map(line => ({
        ...movement(record, record[money], line.pay_time),
        funds_type: line.funds_type,
      })),
    )

/** What was paid on applications of a type. */
const paid =
  (marking: string): Movements =>
  call =>
    call.all('bills_pay').flatMap(({ finance_pay_id, the_pay_money, pay_time }) => {
      const application = call.find(marking, finance_pay_id)
      return application ? movement(application, the_pay_money, pay_time) : []
    })

/** The subjects under which money moved in a year, with the sum of each month. */
const bySubject =
  (subjects: string, ...sources: Movements[]) =>
  (call: Call) => {
    const { firm_id, year = call.now.slice(0, 4) } = call.body
    const movements = sources
      .flatMap(source => source(call))
      .filter(movement => !firm_id || String(movement.firm_id) === String(firm_id))
      .filter(({ time }) => time.startsWith(`${year}-`))
    return call.all(subjects).flatMap(({ id, name }) => {
      const own = movements.filter(({ funds_type }) => Number(funds_type) === id)
      const inMonth = (month: number) => own.filter(({ time }) => Number(time.slice(5, 7)) === month)
      const months = Array.from({ length: 12 }, (_, index) => [index + 1, sum(inMonth(index + 1), 'money')])
      return own.length
        ? { name, money_total: sum(own, 'money'), money_list: Object.fromEntries(months) }
        : []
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

/** The projects for which money moved in the time that is searched for, with their sums. */
const byProject = (projects: string, sources: { readonly [field: string]: Movements }) => (call: Call) => {
  const { start_time, end_time, ...request } = call.body
  const day = (time: unknown, open: string) => String(time || open).slice(0, 10)
  const [first, last] = [day(start_time, '0'), day(end_time, '9')]
  const movements = Object.entries(sources).map(
    ([field, source]) =>
      [field, source(call).filter(({ time }) => day(time, '0') >= first && day(time, '0') <= last)] as const,
  )
  const rows = call.all(projects, { approve_status: 99 }).flatMap(project => {
    const own = movements.map(
      ([field, all]) => [field, all.filter(({ project_id }) => Number(project_id) === project.id)] as const,
    )
    if (!own.some(([, moved]) => moved.length)) return []
    return {
      ...Object.fromEntries(described.map(field => [field, project[field]])),
      ...Object.fromEntries(own.map(([field, moved]) => [field, sum(moved, 'money')])),
    }
  })
  return call.page(rows, request)
}

const operate = (kind: string) => `/finance/report/operate/${kind}/list`
const finance = (kind: string) => `/finance/report/finance/${kind}/list`

export default defineCalls({
  [operate('pro_inc')]: [
    'statement/operate/proInc',
    bySubject('pro_inc_subject_type', moved('project_receipt', 'receipt_money', 'receipt_time')),
  ],
  [operate('pro_exp')]: ['statement/operate/proExp', bySubject('pro_exp_subject_type', paid('project_pay'))],
  [operate('other_inc')]: [
    'statement/operate/otherInc',
    bySubject(
      'other_inc_subject_type',
      moved('everyday_receipt', 'receipt_money', 'receipt_time'),
      moved('margin_receive', 'margin_money', 'pay_time'),
      moved('margin_letter_receive', 'margin_money', 'pay_time'),
      listed('margin_give', 'margin_money', 'return_list'),
    ),
  ],
  [operate('other_exp')]: [
    'statement/operate/otherExp',
    bySubject(
      'other_exp_subject_type',
      paid('everyday_pay'),
      listed('margin_give', 'margin_money', 'pay_list'),
      listed('margin_letter', 'procedure_money', 'pay_list'),
      listed('margin_return', 'margin_money', 'pay_list'),
    ),
  ],
  [finance('pro_mar')]: [
    'statement/finance/proMar',
    byProject('project_list', {
      mar_pay: listed('margin_give', 'margin_money', 'pay_list'),
      mar_pay_ret: listed('margin_give', 'margin_money', 'return_list'),
      mar_rec: moved('margin_receive', 'margin_money', 'pay_time'),
      mar_ret: listed('margin_return', 'margin_money', 'pay_list'),
      mar_let: listed('margin_letter', 'margin_money', 'pay_list'),
      mar_let_pre: listed('margin_letter', 'procedure_money', 'pay_list'),
    }),
  ],
})

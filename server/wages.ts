import type { Answers, Call } from './declarations'
import { amount, type Data, groupBy, ids, only, sum } from './values'

/* The wages that workers have earned, applied for and received, computed from the lines of approved records. */

const flows = {
  earned: { marking: 'labour_register', wage: 'total_wage', date: 'register_time' },
  applied: { marking: 'labour_payment', wage: 'apply_wage', date: 'apply_time' },
  paid: { marking: 'labour_payment_pay', wage: 'this_paid_money', date: 'pay_time' },
}
type Flow = keyof typeof flows

interface Wage {
  wage: string
  date: string
  roster_id: string
  team_id: string
  project_id: string
  line: Data
  record: Data
}
/** A wage as cached for all calls: with its record's id and its line's place, as records belong to a single call. */
type Noted = Omit<Wage, 'line' | 'record'> & { recordId: number; place: number }
/** A worker or a team, on all projects or one. */
type Whose = Partial<Pick<Wage, 'roster_id' | 'team_id' | 'project_id'>>

/** The worker, team and project of a line. `team_id` is empty if the record names no team. */
const whoseOf = (record: Data, line: Data) => {
  const id = (value: unknown) => String(ids(value)[0] ?? '')
  return { roster_id: id(line.roster_id), team_id: id(record.team_id), project_id: id(record.project_id) }
}

export function wages(call: Call, flow: Flow, whose: Whose): readonly Wage[] {
  const { marking } = flows[flow]
  return noted(call, flow, whose).map(({ recordId, place, ...wage }) => ({
    ...wage,
    get line() {
      return this.record.item[place]
    },
    get record() {
      return call.record(marking, recordId)
    },
  }))
}
export const wagesOf = (call: Call, flow: Flow, whose: Whose) => sum(noted(call, flow, whose), 'wage')

/** Cached by worker and by team, because lists ask for one after the other. */
function noted(call: Call, flow: Flow, whose: Whose): readonly Noted[] {
  const { marking, wage, date } = flows[flow]
  const by = 'roster_id' in whose ? 'roster_id' : 'team_id'
  const sorted = call.cachedForAll(`${marking} wages by ${by}`, call => {
    const lines = call.all(marking, { approve_status: 99 }).flatMap(record =>
      record.item.map((line: Data, place: number): Noted => {
        const whose = whoseOf(record, line)
        return {
          wage: amount(line[wage]).toFixed(2),
          date: String(record[date] ?? ''),
          ...whose,
          ...(flow === 'paid' && { team_id: earningTeam(call, whose) }),
          recordId: record.id,
          place,
        }
      }),
    )
    return groupBy<Noted>(lines, line => line[by])
  })
  const wanted = Object.entries(whose) as [keyof Whose, unknown][]
  return (sorted.get(String(whose[by])) ?? []).filter(entry =>
    wanted.every(([field, id]) => entry[field] === String(id)),
  )
}
/** The team that has earned a wage: the payroll itself can cover several teams, or name none. */
function earningTeam(call: Call, { team_id, ...whose }: Required<Whose>) {
  const teams = noted(call, 'earned', whose).map(earned => earned.team_id)
  return teams.includes(team_id) ? team_id : (teams.at(-1) ?? team_id)
}

/** The first and last day of a registration. Some have only the date of registration. */
export const periodOf = ({ register_time, start_time, end_time }: Data) => {
  const first: string = start_time || register_time || end_time
  return [first, end_time || first] as const
}

/** What a worker or team has earned, what was paid of that, and what is open. */
function balance(call: Call, whose: Whose) {
  const [use_wage, paid_use_wage] = [wagesOf(call, 'earned', whose), wagesOf(call, 'paid', whose)]
  return { use_wage, paid_use_wage, residue_wage: amount(use_wage).minus(paid_use_wage).toFixed(2) }
}

/** The worker's details, for lines that don't have their own. */
export const ofWorker = ({ roster_id }: Data, call: Call) =>
  only(call.find('labour_roster', roster_id) ?? {}, [
    'worker_sex',
    'id_number',
    'worker_phone',
    'type_name',
    'team_name',
    'bank_name',
    'bank_number',
  ])

/** The amount that a request can ask for: the wages earned, less those in other requests. */
function askable(call: Call, whose: Whose, request?: Data) {
  const others = noted(call, 'applied', whose).filter(({ recordId }) => recordId !== request?.id)
  return amount(wagesOf(call, 'earned', whose)).minus(sum(others, 'wage'))
}

/** Wages are counted by the project on which they were earned, whatever the worker's team was. */
const onProject = (record: Data, line: Data) => only(whoseOf(record, line), ['roster_id', 'project_id'])
export const askableFor = (call: Call, request: Data, line: Data) =>
  askable(call, onProject(request, line), request)

/** A line of a request or its payment, with what the worker has earned and received so far. */
export function withWages(line: Data, request: Data, call: Call): Data {
  const whose = onProject(request, line)
  return {
    ...line,
    get total_wage() {
      return wagesOf(call, 'earned', whose)
    },
    get paid_money() {
      return wagesOf(call, 'paid', whose)
    },
    get residue_wage() {
      const paid = wages(call, 'paid', whose).filter(({ record }) => Number(record.payment_id) === request.id)
      return askable(call, whose, request).minus(sum(paid, 'wage')).toFixed(2)
    },
  }
}
export const wageFigures = {
  total_wage: ({ id }: Data, call: Call) => wagesOf(call, 'earned', { roster_id: id }),
  total_money: ({ id }: Data, call: Call) => wagesOf(call, 'paid', { roster_id: id }),
  residue_wage: ({ id }: Data, call: Call) => askable(call, { roster_id: id }).toFixed(2),
}

/** The projects on which a team or worker has earned or received wages, with the totals. */
function projects(call: Call, whose: Whose) {
  const of = (flow: Flow) => wages(call, flow, whose).map(({ project_id }) => project_id)
  const rows = [...new Set([...of('earned'), ...of('paid')])].map(project_id => ({
    ...whose,
    id: Number(project_id),
    project_name: call.names('project_list', project_id),
    man_count: new Set(wages(call, 'earned', { ...whose, project_id }).map(({ roster_id }) => roster_id))
      .size,
    ...balance(call, { ...whose, project_id }),
  }))
  const { use_wage, paid_use_wage, residue_wage } = balance(call, whose)
  return {
    ...call.page(rows),
    total_total_wage: use_wage,
    total_paid_wage: paid_use_wage,
    total_residue_wage: residue_wage,
  }
}

const teamOf = ({ body }: Call) => ({ team_id: String(body.team_id ?? '') })
const approved = (call: Call, marking: string) => call.all(marking, { ...teamOf(call), approve_status: 99 })

export const teamStatistics: Answers = {
  'statis/project': call => projects(call, teamOf(call)),
  'statis/register': call =>
    call.page(
      approved(call, 'labour_register').map(register => ({
        ...teamOf(call),
        ...only(register, ['id', 'project_id', 'project_name', 'reasons', 'register_time']),
        ...only(register, ['creator_name', 'createtime']),
        total_wage: register.total_wage_money,
      })),
    ),
  'statis/payment': call =>
    call.page(
      approved(call, 'labour_payment').map(request => ({
        ...teamOf(call),
        ...only(request, ['id', 'project_id', 'project_name', 'payment_theme', 'supplier_name', 'team_name']),
        ...only(request, ['apply_time', 'lead_money', 'paid_status', 'creator_name', 'createtime']),
        total_apply_wage: request.apply_money,
        total_paid_money: request.paid_money,
      })),
    ),
  'statis/chart': chart,
}

/** Monthly sums of registered day work (`dot`), registered piece work (`pac`) and paid wages (`cle`). */
function chart(call: Call) {
  const { project_id, start_time, end_time } = call.body
  const whose = { ...teamOf(call), ...(project_id && { project_id }) }
  const within = ({ date }: Wage) => date >= (start_time || '') && date <= (end_time || '9999')
  const earned = wages(call, 'earned', whose).filter(within)
  const series = {
    dot: earned.filter(({ line }) => Number(line.type) === 0),
    pac: earned.filter(({ line }) => Number(line.type) === 1),
    cle: wages(call, 'paid', whose).filter(within),
  }
  const sums = (month: string) =>
    Object.entries(series).map(([name, entries]) => [
      name,
      sum(
        entries.filter(({ date }) => date.startsWith(month)),
        'wage',
      ),
    ])
  const months = new Set(
    Object.values(series).flatMap(entries => entries.map(({ date }) => date.slice(0, 7))),
  )
  return {
    detail: Object.fromEntries([...months].sort().map(month => [month, Object.fromEntries(sums(month))])),
    ...Object.fromEntries(sums('').map(([name, total]) => [`${name}_total`, total])),
  }
}

const workerOf = ({ body }: Call) => ({ roster_id: String(body.roster_id ?? '') })

export const workerStatistics: Answers = {
  'statis/project': call => projects(call, workerOf(call)),
  'statis/register': call =>
    call.page(
      wages(call, 'earned', workerOf(call)).map(({ line, record }) => ({
        ...line,
        ...only(record, ['project_id', 'project_name', 'reasons', 'register_time', 'start_time', 'end_time']),
      })),
      call.body,
      {
        filters: {
          start_time: (work, first) => periodOf(work)[1] >= first,
          end_time: (work, last) => periodOf(work)[0] <= last,
        },
      },
    ),
  'statis/payment': call =>
    call.page(
      wages(call, 'applied', workerOf(call)).map(({ line, record }) => {
        const paid = sum(
          wages(call, 'paid', workerOf(call)).filter(
            pay => String(pay.record.payment_id) === String(record.id),
          ),
          'wage',
        )
        return {
          ...workerOf(call),
          id: line.id,
          ...only(record, ['project_id', 'project_name', 'payment_theme', 'apply_time']),
          apply_wage: line.apply_wage,
          paid_money: paid,
          paid_status: statusOf(paid, line.apply_wage),
        }
      }),
      call.body,
      { range: 'apply_time' },
    ),
}

/** 0 未支付, 1 部分支付, 2 已支付 */
export const statusOf = (paid: unknown, due: unknown) =>
  amount(paid).gte(amount(due)) ? 2 : Number(amount(paid).gt(0))

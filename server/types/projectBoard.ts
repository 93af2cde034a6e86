import {
  amount,
  type Call,
  type Data,
  defineCalls,
  type Guarded,
  nest,
  partner,
  refuse,
  sum,
} from '../define'
import { type BillType, bills, entries, type Trade, trade, written } from '../ledger'

/* The sums and the money flow on the board of a project. */

/** A call about the money of the project that the request names. */
const money = (answer: (project: Data, call: Call) => unknown): Guarded => [
  ['projectManagement/projectList', 'financeManagement/board'],
  call => answer(call.record('project_list', call.body.project_id ?? (call.body.id || call.id)), call),
]

const effective = (call: Call, marking: string, { id }: Data) =>
  call.all(marking, { project_id: id, approve_status: 99 })

/** Money that moved through no account: deducted or retained by the owner, or from before the system was used. */
const noted = (call: Call, marking: string, project: Data, left = ({ money }: Data) => money) =>
  effective(call, marking, project).map(record => ({
    ...record,
    trade_money: amount(left(record)).toFixed(2),
    trade_object: record.payer_unit_name,
    marking,
    marking_path: { app_path: 'workFinance/pages/projectBoard/index' },
    bills_id: record.id,
  }))
/** What a project has received or paid under these subjects. Deposits have other subjects, so they don't count. */
const own = (call: Call, subjects: string, { id }: Data) =>
  entries(call, 'project', id).filter(({ group }) => group === subjects)
const moved = (call: Call, subjects: string, project: Data, way: 1 | -1) =>
  own(call, subjects, project).map(entry => trade(entry, way))

/** The money flow of a project, by dictionary of subjects. Lists send the position of the dictionary, from 1. */
const flows: { readonly [subjects: string]: (project: Data, call: Call) => Data[] } = {
  pro_inc_subject_type: (project, call) => [
    ...moved(call, 'pro_inc_subject_type', project, 1),
    ...noted(call, 'history_receipt', project),
  ],
  pro_exp_subject_type: (project, call) => [
    ...moved(call, 'pro_exp_subject_type', project, -1),
    ...noted(call, 'history_payment', project),
  ],
  withhold_subject_type: (project, call) => noted(call, 'deduct_money', project),
  retainage_subject_type: (project, call) =>
    noted(call, 'retainage_money', project, ({ money, relieve_money }) =>
      amount(money).minus(amount(relieve_money)),
    ),
}

/** Lists everything if there is no `type`. A subject includes those below it. */
function waterList(project: Data, call: Call) {
  const { project_id, type, type_name, firm_account_name, timeType, ...request } = call.body
  const subjects = Object.keys(flows)[Number(type) - 1]
  const rows = Object.entries(flows).flatMap(([name, flow]) =>
    !subjects || name === subjects ? flow(project, call) : [],
  )
  const references = [
    { field: 'firm_account', to: 'firm_account', name: 'firm_account_name' },
    ...(subjects ? [{ field: 'funds_type', to: subjects, name: 'funds_type_name' }] : []),
  ]
  const { list, ...page } = call.page(
    rows,
    { sort_field: 'trade_time', ...request },
    { references, range: 'trade_time' },
  )
  return { ...page, list: list.map((row: Data) => (row.entry ? written(call, row as Trade) : row)) }
}

/** The sums of a project's money flow. */
export const totals = (project: Data, call: Call) =>
  Object.fromEntries(
    Object.entries(flows).map(([subjects, flow]) => [subjects, sum(flow(project, call), 'trade_money')]),
  )

/** The value of a project's contracts, and what was moved and invoiced with and without a contract. */
function figures(project: Data, call: Call) {
  const worth = (marking: string) => sum(effective(call, marking, project), 'contract_money_alter')
  const split = (total: unknown, rows: readonly Data[], field: string) => {
    const con_money = sum(
      rows.filter(({ contract_id }) => Number(contract_id)),
      field,
    )
    return { con_money, money: amount(total).minus(con_money).toFixed(2) }
  }
  const money = totals(project, call)
  const flow = (subjects: string, side: 'in' | 'out') =>
    split(
      money[subjects],
      own(call, subjects, project).map(({ cause, ...entry }) => ({
        ...entry,
        contract_id: cause.contract_id,
      })),
      side,
    )
  const invoiced = (marking: BillType) => {
    const found = billsOf(call, marking, project)
    return split(sum(found, 'invoice_money'), found, 'invoice_money')
  }
  return {
    water_list: Object.fromEntries(
      Object.entries(money).map(([subjects, total_money]) => [subjects, { total_money }]),
    ),
    construction_contract: worth('construction_contract'),
    procurement_contract: worth('procurement_contract'),
    receipt_money: flow('pro_inc_subject_type', 'in'),
    pay_money: flow('pro_exp_subject_type', 'out'),
    open_invoice: invoiced('open_invoice'),
    receive_invoice: invoiced('receive_invoice'),
  }
}

/** The kinds of bills, in the order of `bills_type`. Without a kind, all invoices are listed. */
const kinds: readonly BillType[] = ['open_invoice', 'receive_invoice', 'outer_business']
const billsOf = (call: Call, marking: BillType, { id }: Data) =>
  bills(call, marking, { project_id: id }).map(({ record, money }) => ({
    ...record,
    marking,
    invoice_money: money,
    // Certificates have other types than invoices.
    invoice_type: marking === 'outer_business' ? '' : record.invoice_type,
  }))

function invoices(project: Data, call: Call) {
  const { project_id, bills_type, invoice_unit, timeType, ...request } = call.body
  const kind = kinds[Number(bills_type) - 1]
  const rows = (kind ? [kind] : kinds.slice(0, 2)).flatMap(marking => billsOf(call, marking, project))
  const total = (marking: BillType) => sum(bills(call, marking, { project_id: project.id }), 'money')
  return {
    ...call.page(rows, { sort_field: 'invoice_time', ...request }, { range: 'invoice_time' }),
    outer_money: total('outer_business'),
    open_money: total('open_invoice'),
    rece_money: total('receive_invoice'),
  }
}

/** How much of a project is paid, and how much is built, in percent. */
export const rates = {
  returned_rate(project: Data, call: Call) {
    const worth = amount(sum(effective(call, 'construction_contract', project), 'contract_money_alter'))
    const income = amount(totals(project, call).pro_inc_subject_type)
    return worth.gt(0) ? income.div(worth).times(100).toDecimalPlaces(2).toNumber() : 0
  },
  progress_rate: (project: Data, call: Call) =>
    effective(call, 'progress_total', project).at(-1)?.progress ?? 0,
}

export default defineCalls({
  '/project/project/statis/water/list': money(waterList),
  '/project/project/statis/board': money(figures),
  '/project/project/statis/trade_type': money((project, call) =>
    Object.fromEntries(
      Object.entries(totals(project, call)).map(([subjects, total_money]) => [
        subjects,
        { total_money, list: nest(call.all(subjects, { status: 1 })) },
      ]),
    ),
  ),
  '/project/project/statis/invoice/list': money(invoices),
  // The type of the record determines who can see it.
  '/finance/funds_deploy/look': [
    '',
    call => {
      const types = ['history_receipt', 'history_payment', 'deduct_money', 'retainage_money']
      const type = types.find(marking => call.find(marking, call.id)) ?? refuse('记录不存在或已删除')
      return call.ask(type, 'look', {}, call.id)
    },
  ],
})

/** The other parties that are responsible for a project: its owner, its partner and its suppliers. */
export function responsible(project: Data, call: Call) {
  const suppliers = effective(call, 'procurement_contract', project).map(contract => [
    contract.supplier,
    contract.contract_name,
  ])
  const parties = new Map([
    ...suppliers,
    [project.joint_unit, '联营单位'],
    [project.owner_unit, '建设单位'],
  ] as [id: unknown, part: string][])
  return [...parties].reverse().flatMap(([id, part]) => {
    const company = call.find(partner, id)
    if (!company) return []
    return {
      id: company.id,
      btype_name: company.name,
      btype_nature: company.nature_name,
      contact_man: company.contacts,
      contact_phone: company.phone,
      remark: part,
    }
  })
}

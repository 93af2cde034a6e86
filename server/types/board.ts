import { type Answer, amount, type Call, type Data, defineCalls, nest, partner, refuse, sum } from '../define'
import { entries, trade } from '../ledger'

/* The sums and the money flow on the board of a project. */

const isMoneyOpen = (call: Call) =>
  ['projectManagement/projectList', 'financeManagement/board'].some(right => call.may(right))

/** An answer about the money of the project that is asked for. */
const money =
  (answer: (project: Data, call: Call) => unknown): Answer =>
  call => {
    if (!isMoneyOpen(call)) refuse('没有查看权限')
    return answer(call.record('project_list', call.body.project_id ?? call.body.id), call)
  }

const effective = (call: Call, marking: string, { id }: Data) =>
  call.all(marking, { project_id: id, approve_status: 99 })

/** What the owner has taken off or holds back; no account has seen it. */
const kept = (call: Call, marking: string, project: Data) =>
  effective(call, marking, project).map(record => ({
    ...record,
    trade_money: record.money,
    trade_object: record.payer_unit_name,
  }))
/** What a project has received or paid under the subjects of its own money: a deposit is none of it. */
const moved = (call: Call, subjects: string, { id }: Data, way: 1 | -1) =>
  entries(call, 'project', id)
    .filter(({ subject }) => call.find(subjects, subject))
    .map(entry => trade(call, entry))
    .map(entry => ({ ...entry, trade_money: amount(entry.trade_money).times(way).toFixed(2) }))

/** The money flow of a project, by the dictionary of its subjects. Lists ask for them by their place, from 1. */
const flows: { readonly [subjects: string]: (project: Data, call: Call) => Data[] } = {
  pro_inc_subject_type: (project, call) => moved(call, 'pro_inc_subject_type', project, 1),
  pro_exp_subject_type: (project, call) => moved(call, 'pro_exp_subject_type', project, -1),
  withhold_subject_type: (project, call) => kept(call, 'deduct_money', project),
  retainage_subject_type: (project, call) => kept(call, 'retainage_money', project),
}

/** Without a type everything is listed. A subject stands for those below it, too. */
function waterList(project: Data, call: Call) {
  const { project_id, type, firm_account_name, ...request } = call.body
  const subjects = Object.keys(flows)[Number(type) - 1]
  const rows = Object.entries(flows).flatMap(([name, flow]) =>
    !subjects || name === subjects ? flow(project, call) : [],
  )
  const references = subjects ? [{ field: 'funds_type', to: subjects, name: 'funds_type_name' }] : []
  return call.page(rows, { sort_field: 'trade_time', ...request }, { references, range: 'trade_time' })
}

export default defineCalls({
  '/project/project/statis/water/list': money(waterList),
  '/project/project/statis/trade_type': money((project, call) =>
    Object.fromEntries(
      Object.entries(flows).map(([subjects, flow]) => [
        subjects,
        {
          total_money: sum(flow(project, call), 'trade_money'),
          list: nest(call.all(subjects, { status: 1 })),
        },
      ]),
    ),
  ),
  '/project/project/statis/invoice/list': money((project, call) => ({
    outer_money: sum(effective(call, 'outer_business', project), 'invoice_money'),
    open_money: sum(effective(call, 'open_invoice', project), 'issued_money'),
    rece_money: sum(effective(call, 'receive_invoice', project), 'invoice_money'),
  })),
})

/** Who answers for a project besides the company: its owner, its partner, and those who supply it. */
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

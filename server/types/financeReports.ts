import { amount, type Call, type Data, defineCalls, groupBy, only, partner, sum } from '../define'
import { type BillType, bills, entries, ofFirm } from '../ledger'
import { debtOf } from './advances'

/* The reports that sum up deposits, advances, claims, contracts and business with partners. */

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
  'tender_type_name',
]

/** Field of the answer → the type whose records moved the money, and the direction. */
type Sums = { readonly [field: string]: readonly [marking: string, side: 'in' | 'out'] }
const deposits: Sums = {
  mar_pay: ['margin_give', 'out'],
  mar_pay_ret: ['margin_give', 'in'],
  mar_rec: ['margin_receive', 'in'],
  mar_ret: ['margin_return', 'out'],
  mar_let: ['margin_letter_receive', 'in'],
  mar_let_pre: ['margin_letter', 'out'],
}

/** Returns a function that tells whether a date is in the requested period. */
function asked({ start_time = '', end_time = '' }: Data) {
  const [first, last] = [String(start_time).slice(0, 10), String(end_time).slice(0, 10)]
  return (date: unknown) => {
    const day = String(date ?? '').slice(0, 10)
    return day >= first && (!last || (day !== '' && day <= last))
  }
}
/** Applies the other filters. The sums in the rows already cover only the requested period and company. */
function answer(call: Call, rows: readonly Data[], sort_field = 'id') {
  const { start_time, end_time, firm_id, ...request } = call.body
  return call.page(rows, { ...request, sort_field })
}

/** The projects with movements of these types, and their sums. */
const byProject = (projects: string, sums: Sums) => (call: Call) => {
  const [isAsked, isOfFirm] = [asked(call.body), ofFirm(call)]
  const types = Object.values(sums).map(([marking]) => marking)
  const rows = call.all(projects, { approve_status: 99 }).flatMap(project => {
    const moved = entries(call, 'project', project.id).filter(
      ({ marking, date, cause }) => types.includes(marking) && isAsked(date) && isOfFirm(cause),
    )
    const total = ([marking, side]: Sums[string]) =>
      sum(
        moved.filter(entry => entry.marking === marking),
        side,
      )
    return moved.length
      ? {
          ...only(project, described),
          ...Object.fromEntries(Object.entries(sums).map(([field, of]) => [field, total(of)])),
        }
      : []
  })
  return answer(call, rows)
}
/** What is left of an amount, at least 0. */
const left = (whole: unknown, part: unknown) => {
  const rest = amount(whole).minus(amount(part))
  return (rest.gt(0) ? rest : amount(0)).toFixed(2)
}

/** The sums of a type's records for each person, split by project if the records have one. */
function byPerson(marking: string, sums: readonly string[], call: Call) {
  const [isAsked, isOfFirm] = [asked(call.body), ofFirm(call)]
  const found = call
    .all(marking, { approve_status: 99 })
    .filter(record => isAsked(record.createtime) && isOfFirm(record))
  const groups = groupBy(found, ({ creator, project_id }) => `${creator} ${project_id}`)
  return [...groups.values()].map(records => {
    const { creator, creator_name, project_id } = records[0] as Data
    return {
      ...only(call.find('project_list', project_id) ?? { id: creator }, described),
      creator,
      creator_name,
      ...Object.fromEntries(sums.map(field => [field, sum(records, field)])),
    } as Data
  })
}

const advances = (sorted: string) => (call: Call) =>
  answer(
    call,
    byPerson('imprest_apply', ['apply_money', 'paid_money', 'redund_money', 'deduction_money'], call).map(
      row => ({ ...row, not_redund_money: debtOf(row).toFixed(2) }),
    ),
    sorted,
  )
const claims = (marking: string, sums: readonly string[]) => (call: Call) =>
  answer(
    call,
    byPerson(marking, sums, call).map(row => ({
      ...row,
      not_paid_money: left(row.pay_money, row.paid_money),
    })),
  )

/** What the company and each partner owe each other. All companies share the same partners. */
function byPartner(call: Call) {
  const [isAsked, isOfFirm] = [asked(call.body), ofFirm(call)]
  const invoiced = (marking: BillType, where: Data) =>
    sum(
      bills(call, marking, where).filter(({ date, record }) => isAsked(date) && isOfFirm(record)),
      'money',
    )
  const rows = call.all(partner).map(({ id, name, type_id, type_name }) => {
    const moved = entries(call, 'partner', id).filter(({ date, cause }) => isAsked(date) && isOfFirm(cause))
    const of = (...markings: string[]) => moved.filter(({ marking }) => markings.includes(marking))
    const applied = ['project_pay', 'everyday_pay']
      .flatMap(marking => call.all(marking, { payer_unit: id, approve_status: 99 }))
      .filter(record => isAsked(record.createtime) && isOfFirm(record))
    const open_inv_money = invoiced('open_invoice', { invoice_title: id })
    const rec_money = sum(of('project_receipt', 'everyday_receipt'), 'in')
    const [pay_money, paid_money] = [sum(applied, 'pay_money'), sum(of('bills_pay'), 'out')]
    return {
      ...{ id, name, type_id, type_name, open_inv_money, rec_money, pay_money, paid_money },
      rec_inv_money: invoiced('receive_invoice', { invoice_unit: id }),
      ought_money: left(open_inv_money, rec_money),
      not_pay_money: left(pay_money, paid_money),
    }
  })
  return answer(call, rows)
}

const signed = [
  ...['id', 'contract_name', 'contract_type', 'contract_money', 'contract_money_alter', 'visa_money'],
  ...['signer_time', 'project_id', 'project_name', 'partya_unit', 'partya_unit_name', 'supplier'],
  ...['supplier_name', 'firm_name', 'department_name', 'creator_name'],
]
/** Contracts, searched like their list, with what was received, paid and invoiced on them. */
const byContract = (marking: string, figures: (contract: Data) => Data) => (call: Call) => {
  const { list, ...page } = call.page(call.all(marking), call.body, call.kinds.get(marking))
  return {
    ...page,
    list: list.map((contract: Data) => ({ ...only(contract, signed), ...figures(contract) })),
  }
}

const reports: { readonly [name: string]: (call: Call) => unknown } = {
  pro_mar: byProject('project_list', deposits),
  ten_mar: byProject('tender_project', deposits),
  cre_imp: advances('creator'),
  pro_imp: advances('id'),
  pro_rei: claims('project_reimburse_pay', ['pay_money', 'reimburse_money', 'paid_money']),
  fir_rei: claims('firm_reimburse_pay', ['pay_money', 'paid_money']),
  btype_col: byPartner,
  build_con: byContract('construction_contract', contract => ({
    rece_money: contract.receipt_money,
    not_rece_money: left(contract.contract_money_alter, contract.receipt_money),
    open_invc: contract.open_invoice_money,
    not_open_invc: left(contract.receipt_money, contract.open_invoice_money),
  })),
  buyer_con: byContract('procurement_contract', contract => ({
    apply_money: contract.payment_amount_apply,
    pay_money: contract.payment_amount,
    not_pay_money: contract.payment_amount_open,
    rece_invc: contract.open_invoice_money,
    not_rece_invc: left(contract.payment_amount, contract.open_invoice_money),
  })),
}

/** The name of a report's right: "proMar" for "pro_mar". */
const rightOf = (name: string) => name.replace(/_(.)/g, (_, letter) => letter.toUpperCase())
export default defineCalls(
  Object.fromEntries(
    Object.entries(reports).map(([name, report]) => [
      `/finance/report/finance/${name}/list`,
      [`statement/finance/${rightOf(name)}`, report],
    ]),
  ),
)

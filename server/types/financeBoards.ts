import { type Call, type Data, defineCalls, only, sum } from '../define'
import { bills, entriesOfFirm, ofFirm } from '../ledger'
import { totals } from './projectBoard'

/* The company's money on the boards of the finance department. */

/** The types of applications for payment. `bills_type` is their position, from 1. */
const payments = ['project_pay', 'everyday_pay', 'project_reimburse_pay', 'firm_reimburse_pay']

const told = [
  ...['id', 'title', 'project_name', 'funds_type_name', 'firm_name', 'creator_name', 'createtime'],
  ...['payer_unit_name', 'margin_type', 'margin_money', 'use_content'],
  ...['invoice_money', 'invoice_title_name'],
]
const row = (record: Data, more: Data = {}): Data => ({ ...only(record, told), ...more })
const group = (rows: readonly Data[]) => ({
  list: rows.toSorted((a, b) => (a.createtime < b.createtime ? 1 : -1)),
  count: rows.length,
})

/** The monthly sums of a year, and everything that waits for payment or an invoice, whatever the year. */
function overview(call: Call) {
  const year = `${call.body.year || call.now.slice(0, 4)}-`
  const isOfFirm = ofFirm(call)
  const monthly = (moved: readonly Data[], field: string) => {
    const inMonth = (month: number) =>
      moved.filter(({ date }) => date.startsWith(`${year}${String(month).padStart(2, '0')}`))
    return Object.fromEntries(
      Array.from({ length: 12 }, (_, index) => [index + 1, sum(inMonth(index + 1), field)]),
    )
  }
  // Transfers between the company's accounts have no `group`: they are neither income nor expenses.
  const money = entriesOfFirm(call).filter(({ group }) => group)
  const invoices = (marking: 'open_invoice' | 'receive_invoice') =>
    bills(call, marking).filter(({ record }) => isOfFirm(record))

  const approved = (marking: string) => call.all(marking, { approve_status: 99 }).filter(isOfFirm)
  const due = (marking: string, bills_type?: number) =>
    approved(marking)
      .filter(({ money }) => money > 0)
      .map(record => row(record, { bills_type, wait_money: record.money }))
  // A deposit for a tender has to be paid before the tender closes.
  const deposits = (marking: string) =>
    approved(marking)
      .filter(({ status }) => status === 0)
      .map(record => {
        const enrolments = call.all('tender_enroll', { tender_id: record.project_id, approve_status: 99 })
        // For a letter of guarantee, only the fee is paid.
        const margin_money = record.procedure_money ?? record.margin_money
        return row(record, { close_time: enrolments.at(-1)?.close_time ?? '', margin_money })
      })
  const requests = approved('open_invoice').filter(({ status }) => status === 0)
  const { list: invoice_apply, count } = group(requests.map(request => row(request)))

  return {
    water_data: {
      receipt_info: monthly(money, 'in'),
      invoice_open: monthly(invoices('open_invoice'), 'money'),
      pay_info: monthly(money, 'out'),
      invoice_gather: monthly(invoices('receive_invoice'), 'money'),
    },
    unpaid_list: {
      pay_apply: group(payments.flatMap((marking, place) => due(marking, place + 1))),
      margin_apply: group(deposits('margin_give')),
      letter_apply: group(deposits('margin_letter')),
      imprest_apply: group(due('imprest_apply')),
    },
    not_invoiced: { invoice_apply, count },
  }
}

/** All projects with what they have received and paid, those with the most income first. */
const projects = (call: Call) =>
  call.page(
    call.all('project_list', { approve_status: 99 }).map(project => {
      const { pro_inc_subject_type: inc_money, pro_exp_subject_type: exp_money } = totals(project, call)
      return { id: project.id, project_name: project.project_name, inc_money, exp_money }
    }),
    { ...call.body, sort_field: 'inc_money' },
  )

export default defineCalls({
  '/finance/overview/statis': ['financeManagement/board/manageBoard', overview],
  '/finance/overview/pro_inc_exp/list': ['financeManagement/board/projectBoard', projects],
})

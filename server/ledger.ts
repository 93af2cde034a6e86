import type { Call, Kind, Movement, RecordType } from './declarations'
import { amount, type Data, ids, refuse, sum } from './values'

/*
 * The company's money, in one place. A record type says what its records have moved; the balances of accounts, what is
 * paid and open of applications, and the totals of contracts and projects follow from that.
 */

export interface Entry {
  /** Of two entries, that of the later day has the later id. */
  id: string
  in: string
  out: string
  date: string
  account: number
  subject: number
  party: string
  by: number
  /** The record that it was paid for, and the one that notes it, with its type. */
  cause: Data
  record: Data
  marking: string
}

const isEffective = ({ approve_status }: Data) => approve_status === 99 || approve_status === -99

/** What a record has moved since it took effect. */
function entriesOf(call: Call, { marking, moves }: Kind, record: Data): Entry[] {
  if (!moves || !isEffective(record)) return []
  return [moves(record, call)].flat().flatMap((movement: Movement, place) => {
    const cause = movement.for ?? record
    const date = String(movement.date ?? '')
    const entry = {
      id: [date, record.id, place].join('_'),
      in: amount(movement.in).toFixed(2),
      out: amount(movement.out).toFixed(2),
      date,
      account: ids(movement.account ?? record.firm_account)[0] ?? 0,
      subject: ids(movement.subject ?? cause.funds_type)[0] ?? 0,
      party: String(movement.party ?? (cause.payer_unit_name || cause.payer_name || '')),
      by: ids(movement.by ?? record.creator)[0] ?? 0,
      cause,
      record,
      marking,
    }
    return entry.in === entry.out ? [] : entry
  })
}

/** What entries can be asked for by. */
const books = {
  account: ({ account }: Entry) => account,
  subject: ({ subject }: Entry) => subject,
  cause: ({ cause }: Entry) => cause.id,
  contract: ({ cause }: Entry) => cause.contract_id,
  project: ({ cause }: Entry) => cause.project_id,
  partner: ({ cause }: Entry) => cause.payer_unit,
}
type Book = keyof typeof books

export const allEntries = (call: Call): readonly Entry[] =>
  call.once('ledger', () =>
    [...call.kinds.values()].flatMap(kind =>
      kind.moves ? call.all(kind.marking).flatMap(record => entriesOf(call, kind, record)) : [],
    ),
  )

/** The entries of an account, of what caused them, of a contract or a project, in the order of their records. */
export function entries(call: Call, book: Book, id: unknown): readonly Entry[] {
  const sorted = call.once(`ledger by ${book}`, () => {
    const found = new Map<string, Entry[]>()
    for (const entry of allEntries(call)) {
      const key = String(books[book](entry))
      const others = found.get(key)
      if (others) others.push(entry)
      else found.set(key, [entry])
    }
    return found
  })
  return sorted.get(String(id)) ?? []
}
export const received = (call: Call, book: Book, id: unknown) => sum(entries(call, book, id), 'in')
export const paid = (call: Call, book: Book, id: unknown) => sum(entries(call, book, id), 'out')

/** What was moved under any of the subjects of these dictionaries. */
export const under = (call: Call, ...dictionaries: readonly string[]) =>
  dictionaries.flatMap(marking => call.all(marking)).flatMap(({ id }) => entries(call, 'subject', id))

/** What was really invoiced, by the company or to it, with the day. */
export const invoiced = (call: Call, marking: 'open_invoice' | 'receive_invoice') =>
  call
    .all(marking, { approve_status: 99 })
    .filter(({ invoice_time }) => invoice_time)
    .map(invoice => ({
      record: invoice,
      date: String(invoice.invoice_time),
      money: marking === 'open_invoice' ? invoice.issued_money : invoice.invoice_money,
    }))

/** Whether a record belongs to the company that is asked for, or to one below it. */
export function ofFirm(call: Call) {
  const { firm_id } = call.body
  const references = [{ field: 'id', to: 'firm', name: 'name' }]
  const found: readonly Data[] = call.page(call.all('firm'), { id: firm_id }, { references }).list
  const firms = new Set(found.map(({ id }) => id))
  return (record: Data) => !firm_id || firms.has(Number(record.firm_id))
}

/** The dictionaries of what money is filed under. */
export const subjects = ['pro_inc', 'pro_exp', 'other_inc', 'other_exp'].map(kind => `${kind}_subject_type`)

/** An entry as lists of money show it. From there its record can be opened; that of a payment is what it was made for. */
export function trade(
  call: Call,
  { id, cause, record, account, subject, date, party, by, ...entry }: Entry,
): Data {
  const opened = call.kinds.get(entry.marking)?.route ? record : cause
  const marking = call.row(opened).type
  const kind = call.kinds.get(marking)
  const { name, bank, bank_account, firm_id, firm_name } = call.find('firm_account', account) ?? {}
  return {
    id,
    trade_time: date,
    trade_money: amount(entry.in).minus(entry.out).toFixed(2),
    trade_object: party,
    funds_type: subject,
    funds_type_name: subjects.map(marking => call.names(marking, subject)).find(Boolean) ?? '',
    ...{ firm_account: account, firm_account_name: name, name, bank, bank_account, firm_id, firm_name },
    creator_name: call.names('admin_user', by),
    marking,
    marking_name: kind?.name,
    marking_path: { app_path: kind?.route ?? '' },
    bills_id: opened.id,
  }
}

/**
 * For types whose approved records are paid out, in one or more payments: the field `due` says how much, and what is
 * paid and open of it follows. `derived` are the type's own, or differ from these.
 */
export function payable(due: string, derived: RecordType['derived'] = {}) {
  return {
    due,
    derived: {
      paid_money: ({ id }: Data, call: Call) => paid(call, 'cause', id),
      money: (application: Data) => open(application, due).toFixed(2),
      pay_status: ({ approve_status, money }: Data) => Number(approve_status === 99 && money <= 0),
      last_pay_time: ({ id }: Data, call: Call) =>
        entries(call, 'cause', id)
          .filter(({ out }) => Number(out))
          .map(({ date }) => date)
          .sort()
          .at(-1) ?? '',
      ...derived,
    },
    buttons: { is_pay: ({ approve_status, money }: Data) => approve_status === 99 && money > 0 },
  }
}

/**
 * A new payment says how much was open when its form was filled in. Sent twice, or after somebody else's, it would pay
 * the same again.
 */
export function checkOpen({ money }: Data, application: Data, before?: Data) {
  if (before || money === undefined || amount(money).eq(application.money)) return
  refuse(`未支付金额已变为${application.money}元，请返回后重新支付`)
}

const open = (application: Data, due: string) => amount(application[due]).minus(application.paid_money)

/**
 * Refuses what the company can't or needn't pay, from whichever record and action it comes. `before` is the record as
 * it was: what had been paid already stays.
 */
export function checkPayments(call: Call, marking: string, record: Data, before?: Data) {
  const kind = call.kinds.get(marking)
  // The first records are planted before the names in them have become ids.
  if (!kind?.moves || !call.session.user) return
  const text = ({ id, cause, record, party, ...entry }: Entry) => JSON.stringify([cause.id, entry])
  const known = new Set(before && entriesOf(call, kind, before).map(text))
  for (const entry of entriesOf(call, kind, record)) {
    if (known.has(text(entry))) continue
    if (Number(entry.in) < 0 || Number(entry.out) < 0) refuse('金额必须大于0')
    if (!Number(entry.out)) continue
    const account = call.find('firm_account', entry.account) ?? refuse('请选择支付账户')
    if (!isEffective(account)) refuse('支付账户尚未审批通过')
    if (Number(account.status) !== 1) refuse('支付账户已锁定')
    const { cause } = entry
    if (!isEffective(cause)) refuse('审批通过后才能支付')
    const { due } = call.kinds.get(call.row(cause).type) ?? {}
    if (due && open(cause, due).lt(0)) refuse('支付金额不能大于未支付金额')
  }
}

import type { Call, Declaration, Kind, Movement } from './declarations'
import { needDate } from './fields'
import { amount, type Data, groupBy, ids, needSameProject, refuse, sum } from './values'

/*
 * The ledger: the money that the company has received and paid. It is computed from the `moves` of record types;
 * account balances, paid and open amounts of applications, and the totals of contracts and projects follow from it.
 */

export interface Entry {
  /** Begins with the date, so that sorting by id sorts by time. */
  id: string
  in: string
  out: string
  date: string
  account: number
  subject: number
  /**
   * The dictionary of its subject. Without a subject, it is the one that the record type uses. Transfers between
   * accounts have none.
   */
  group: string
  party: string
  by: number
  /** The record that it was paid for (`cause`), and the one that it comes from, with its type. */
  cause: Data
  record: Data
  marking: string
  /** The company whose business it was. */
  firm_id: unknown
}

const isEffective = ({ approve_status }: Data) => approve_status === 99 || approve_status === -99

/** The dictionaries with the subjects of income and expenses. */
export const subjects = ['pro_inc', 'pro_exp', 'other_inc', 'other_exp'].map(kind => `${kind}_subject_type`)

function groupOf(call: Call, { marking, cause, subject, ...entry }: Omit<Entry, 'group'>) {
  const way = Number(entry.out) ? '_exp_' : '_inc_'
  const usual = (type: string) => {
    const { references = [], lines = {} } = call.kinds.get(type) ?? {}
    const groups = [...references, ...Object.values(lines).flat()].map(({ to }) => to)
    return groups.find(group => subjects.includes(group) && group.includes(way))
  }
  const chosen = subjects.find(group => group.includes(way) && call.find(group, subject))
  return chosen ?? usual(marking) ?? usual(call.typeOf(cause)) ?? ''
}

/** The ledger entries of a record, even if it isn't in effect yet. */
function movementsOf(call: Call, { marking, moves }: Kind, record: Data): Entry[] {
  if (!moves) return []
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
      firm_id: cause.firm_id,
    }
    return entry.in === entry.out ? [] : { ...entry, group: groupOf(call, entry) }
  })
}
export const movesMoney = (call: Call, kind: Kind, record: Data) => movementsOf(call, kind, record).length > 0
const entriesOf = (call: Call, kind: Kind, record: Data) =>
  isEffective(record) ? movementsOf(call, kind, record) : []

/** An entry as it is cached for all calls: with the ids of its records, because records belong to a single call. */
type Noted = Omit<Entry, 'cause' | 'record'> & {
  recordId: number
  /** The ids by which entries can be found. */
  books: { account: unknown; cause: unknown; contract: unknown; project: unknown; partner: unknown }
}
type Book = keyof Noted['books']

const note = ({ cause, record, ...entry }: Entry): Noted => ({
  ...entry,
  recordId: record.id,
  books: {
    account: entry.account,
    cause: cause.id,
    contract: cause.contract_id,
    project: cause.project_id,
    partner: cause.payer_unit,
  },
})
const read = (call: Call, { books, recordId, ...entry }: Noted): Entry => ({
  ...entry,
  get cause() {
    return call.record(call.typeOf({ id: books.cause }), books.cause)
  },
  get record() {
    return call.record(entry.marking, recordId)
  },
})

/** All entries, cached by type: a new payment only recomputes the entries of payments. */
const ledger = (call: Call): readonly Noted[] =>
  [...call.kinds.values()].flatMap(kind =>
    kind.moves
      ? call.cachedForAll(`moved by ${kind.marking}`, call =>
          call.all(kind.marking).flatMap(record => entriesOf(call, kind, record).map(note)),
        )
      : [],
  )

/** The entries of an account, a paid record (`cause`), a contract, a project or a partner. */
export function entries(call: Call, book: Book, id: unknown): readonly Entry[] {
  const sorted = call.cachedForAll(`ledger by ${book}`, call =>
    groupBy(ledger(call), ({ books }) => books[book]),
  )
  return (sorted.get(String(id)) ?? []).map(entry => read(call, entry))
}
export const received = (call: Call, book: Book, id: unknown) => sum(entries(call, book, id), 'in')
export const paid = (call: Call, book: Book, id: unknown) => sum(entries(call, book, id), 'out')

/** For each type of bill: the field that tells whether it was issued, and the field with its amount. */
const issued = {
  open_invoice: ['status', 'issued_money'],
  receive_invoice: ['approve_status', 'invoice_money'],
  outer_business: ['status', 'invoice_money'],
} as const
export type BillType = keyof typeof issued

/** The bills issued by the company or to it: all, or those whose fields hold these ids. */
export function bills(call: Call, marking: BillType, where: Data = {}) {
  const [isIssued, money] = issued[marking]
  return call
    .all(marking, { ...where, approve_status: 99 })
    .filter(bill => Number(bill[isIssued]))
    .map(bill => ({ record: bill, date: String(bill.invoice_time), money: String(bill[money]) }))
}

/** Returns a test for records of a company or one below it. Without a company, all records pass. */
export function ofFirm(call: Call, firm_id: unknown = call.body.firm_id) {
  const references = [{ field: 'id', to: 'firm', name: 'name' }]
  const found: readonly Data[] = call.page(call.all('firm'), { id: firm_id }, { references }).list
  const firms = new Set(found.map(({ id }) => id))
  return (record: Data | undefined) => !firm_id || firms.has(Number(record?.firm_id))
}
/** The entries for the business of a company, on any account. */
export const entriesOfFirm = (call: Call, firm_id?: unknown) =>
  ledger(call)
    .filter(ofFirm(call, firm_id))
    .map(entry => read(call, entry))

/** An entry with the fields by which lists search and sort it. */
export const trade = (entry: Entry, way: 1 | -1 = 1) => ({
  id: entry.id,
  trade_time: entry.date,
  trade_money: amount(entry.in).minus(entry.out).times(way).toFixed(2),
  trade_object: entry.party,
  funds_type: entry.subject,
  firm_account: entry.account,
  entry,
})
export type Trade = ReturnType<typeof trade>

/** An entry as lists show it, and the record that it opens: the `cause` for types without a tile, such as payments. */
export function written(call: Call, { entry, ...row }: Trade): Data {
  const opened = call.kinds.get(entry.marking)?.route ? entry.record : entry.cause
  const marking = call.typeOf(opened)
  const kind = call.kinds.get(marking)
  const { name, bank, bank_account, firm_id, firm_name } = call.find('firm_account', entry.account) ?? {}
  return {
    ...row,
    funds_type_name: subjects.map(marking => call.names(marking, entry.subject)).find(Boolean) ?? '',
    ...{ firm_account_name: name, name, bank, bank_account, firm_id, firm_name },
    creator_name: call.names('admin_user', entry.by),
    marking,
    marking_name: kind?.name,
    marking_path: { app_path: kind?.route ?? '' },
    bills_id: opened.id,
  }
}

/**
 * Options for types whose approved records are paid out, in one or more payments. `due` is the field with the amount;
 * the paid and the open amount are derived. `derived` adds to these fields or replaces them.
 */
export function payable(due: string, derived: Declaration['derived'] = {}) {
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
 * Refuses a new payment if the open amount has changed since its form was filled in. Otherwise a form sent twice, or
 * after somebody else's payment, would pay the same again.
 */
export function checkOpen({ money }: Data, application: Data, before?: Data) {
  if (before || money === undefined || amount(money).eq(application.money)) return
  refuse(`未支付金额已变为${application.money}元，请查看支付记录后再支付`, 409)
}

/** Refuses a contract that isn't approved or belongs to another project. */
export function needContract(call: Call, marking: string, { contract_id, project_id }: Data) {
  const contract = call.find(marking, contract_id)
  const { name = '' } = call.kinds.get(marking) ?? {}
  needSameProject(name, contract, { project_id })
  if (contract && !isEffective(contract)) refuse(`${name}尚未审批通过`)
}

/** Refuses a receipt that isn't approved yet, or was already used (已抵用). */
export function needReceipt(name: string, { approve_status }: Data, isUsed: unknown) {
  if (approve_status !== 99) refuse(`${name}尚未审批通过`)
  if (isUsed) refuse(`${name}已抵用`)
}

const open = (application: Data, due: string) => amount(application[due]).minus(application.paid_money)

/** Refuses an account that is missing, not approved or locked. */
export function needAccount(call: Call, id: unknown, name: string) {
  const account = call.find('firm_account', id) ?? refuse(`请选择${name}`)
  if (!isEffective(account)) refuse(`${name}尚未审批通过`)
  if (Number(account.status) !== 1) refuse(`${name}已锁定`)
}

/** Refuses an entry with a negative amount, an unusable account, or a missing or invalid date. */
function checkMovement(call: Call, { account, date, ...entry }: Entry) {
  if (Number(entry.in) < 0 || Number(entry.out) < 0) refuse('金额必须大于0')
  needAccount(call, account, Number(entry.out) ? '支付账户' : '到账账户')
  needDate('交易日期', date)
  if (!date.startsWith('20')) refuse('交易日期的年份不正确')
}

/** Refuses a record whose ledger entries would be invalid once it is approved. */
export function checkMovements(call: Call, kind: Kind, record: Data) {
  for (const entry of movementsOf(call, kind, record)) checkMovement(call, entry)
}

/**
 * Refuses invalid entries, payments for records that aren't approved, and payments of more than is open. Runs on every
 * change of a record. Entries that it already had `before` the change are not checked again.
 */
export function checkEntries(call: Call, marking: string, record: Data, before?: Data) {
  const kind = call.kinds.get(marking)
  // Seeds are added before the names in them are replaced by ids.
  if (!kind?.moves || !call.session.user) return
  const text = ({ id, cause, record, party, ...entry }: Entry) => JSON.stringify([cause.id, entry])
  const known = new Set(before && entriesOf(call, kind, before).map(text))
  for (const entry of entriesOf(call, kind, record)) {
    if (known.has(text(entry))) continue
    const { cause } = entry
    if (Number(entry.out)) {
      if (!isEffective(cause)) refuse('审批通过后才能支付')
      const { due } = call.kinds.get(call.typeOf(cause)) ?? {}
      if (due && open(cause, due).lt(0)) refuse('支付金额不能大于未支付金额')
    }
    checkMovement(call, entry)
  }
}

import type { Call, Declaration, Kind, Movement } from './declarations'
import { needDate } from './fields'
import { amount, type Data, groupBy, ids, needSameProject, refuse, sum } from './values'

/*
 * The company's money, in one place. A record type says what its records have moved; the balances of accounts, what is
 * paid and open of applications, and the totals of contracts and projects follow from that.
 */

export interface Entry {
  /** Begins with the day, so that sorted ids are in the order of time. */
  id: string
  in: string
  out: string
  date: string
  account: number
  subject: number
  /**
   * The dictionary of its subject. Where nobody has chosen one, it is that of the type; money that only changes between
   * accounts has none.
   */
  group: string
  party: string
  by: number
  /** The record that it was paid for, and the one that notes it, with its type. */
  cause: Data
  record: Data
  marking: string
  /** The company whose business it was. */
  firm_id: unknown
}

const isEffective = ({ approve_status }: Data) => approve_status === 99 || approve_status === -99

/** The dictionaries of what money is filed under. */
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

/** What a record moves. */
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
/** The same, but only of records in effect. */
const entriesOf = (call: Call, kind: Kind, record: Data) =>
  isEffective(record) ? movementsOf(call, kind, record) : []

/** An entry as it is cached for all calls: with the ids of its records, which each call reads for itself. */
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

/** Cached type by type, so that a new payment makes only the entries of payments be worked out again. */
const ledger = (call: Call): readonly Noted[] =>
  [...call.kinds.values()].flatMap(kind =>
    kind.moves
      ? call.cachedForAll(`moved by ${kind.marking}`, call =>
          call.all(kind.marking).flatMap(record => entriesOf(call, kind, record).map(note)),
        )
      : [],
  )

/** The entries of an account, of what caused them, of a contract or a project, in the order of their records. */
export function entries(call: Call, book: Book, id: unknown): readonly Entry[] {
  const sorted = call.cachedForAll(`ledger by ${book}`, call =>
    groupBy(ledger(call), ({ books }) => books[book]),
  )
  return (sorted.get(String(id)) ?? []).map(entry => read(call, entry))
}
export const received = (call: Call, book: Book, id: unknown) => sum(entries(call, book, id), 'in')
export const paid = (call: Call, book: Book, id: unknown) => sum(entries(call, book, id), 'out')

/** Bills by their type: what says that one was really issued, and how much it is about. */
const issued = {
  open_invoice: ['status', 'issued_money'],
  receive_invoice: ['approve_status', 'invoice_money'],
  outer_business: ['status', 'invoice_money'],
} as const
export type BillType = keyof typeof issued

/** The bills that were really issued, by the company or to it: all of them, or those that hold these ids. */
export function bills(call: Call, marking: BillType, where: Data = {}) {
  const [isIssued, money] = issued[marking]
  return call
    .all(marking, { ...where, approve_status: 99 })
    .filter(bill => Number(bill[isIssued]))
    .map(bill => ({ record: bill, date: String(bill.invoice_time), money: String(bill[money]) }))
}

/** Whether a record belongs to a company, or to one below it. Without a company all do. */
export function ofFirm(call: Call, firm_id: unknown = call.body.firm_id) {
  const references = [{ field: 'id', to: 'firm', name: 'name' }]
  const found: readonly Data[] = call.page(call.all('firm'), { id: firm_id }, { references }).list
  const firms = new Set(found.map(({ id }) => id))
  return (record: Data | undefined) => !firm_id || firms.has(Number(record?.firm_id))
}
/** All that has moved for the business of a company, on whichever account. */
export const entriesOfFirm = (call: Call, firm_id?: unknown) =>
  ledger(call)
    .filter(ofFirm(call, firm_id))
    .map(entry => read(call, entry))

/** An entry as lists of money search and sort it. */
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

/** The same as they show it. From there its record can be opened; that of a payment is what it was made for. */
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
 * For types whose approved records are paid out, in one or more payments: the field `due` says how much, and what is
 * paid and open of it follows. `derived` are the type's own, or differ from these.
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
 * A new payment says how much was open when its form was filled in. Sent twice, or after somebody else's, it would pay
 * the same again.
 */
export function checkOpen({ money }: Data, application: Data, before?: Data) {
  if (before || money === undefined || amount(money).eq(application.money)) return
  refuse(`未支付金额已变为${application.money}元，请查看支付记录后再支付`, 409)
}

/** Money moves only under contracts of its project that are approved. */
export function needContract(call: Call, marking: string, { contract_id, project_id }: Data) {
  const contract = call.find(marking, contract_id)
  const { name = '' } = call.kinds.get(marking) ?? {}
  needSameProject(name, contract, { project_id })
  if (contract && !isEffective(contract)) refuse(`${name}尚未审批通过`)
}

/** Refuses to set something off against money that nobody has approved yet, or that was set off already. */
export function needReceipt(name: string, { approve_status }: Data, isUsed: unknown) {
  if (approve_status !== 99) refuse(`${name}尚未审批通过`)
  if (isUsed) refuse(`${name}已抵用`)
}

const open = (application: Data, due: string) => amount(application[due]).minus(application.paid_money)

/** Refuses an account that takes and gives no money. */
export function needAccount(call: Call, id: unknown, name: string) {
  const account = call.find('firm_account', id) ?? refuse(`请选择${name}`)
  if (!isEffective(account)) refuse(`${name}尚未审批通过`)
  if (Number(account.status) !== 1) refuse(`${name}已锁定`)
}

/** Refuses what can't have moved: every amount is above 0, and has its day and its account. */
function checkMovement(call: Call, { account, date, ...entry }: Entry) {
  if (Number(entry.in) < 0 || Number(entry.out) < 0) refuse('金额必须大于0')
  needAccount(call, account, Number(entry.out) ? '支付账户' : '到账账户')
  needDate('交易日期', date)
  if (!date.startsWith('20')) refuse('交易日期的年份不正确')
}

/** Refuses a record that could move no money once it is approved. */
export function checkMovements(call: Call, kind: Kind, record: Data) {
  for (const entry of movementsOf(call, kind, record)) checkMovement(call, entry)
}

/**
 * Refuses money that can't have moved, and what the company needn't pay, from whichever record and action it comes.
 * `before` is the record as it was: what had moved already stays.
 */
export function checkEntries(call: Call, marking: string, record: Data, before?: Data) {
  const kind = call.kinds.get(marking)
  // The first records are added before the names in them have become ids.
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

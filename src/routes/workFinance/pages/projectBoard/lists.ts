import type { Columns } from '@/records/defineReport'
import type { OwnFields } from '@/records/fields'
import type { AnyRecord, Link, Query } from '@/records/record'
import type { RecordType } from '@/records/recordTypePages'
import { dateLib, formatDate } from '@/utils/dates'
import { invoiceTypeLabels, labelOf, optionsOf } from '@/utils/labels'
import { causeOf } from '../../causes'

/** The list in a tab of the board. */
export interface BoardList {
  url: string
  search: OwnFields<AnyRecord>
  /** The initial values of the search, if they differ from those after a reset. */
  starts?: Query
  /** Turns the search into the body of the request. `names` are the texts of the chosen ids. */
  asks: (filter: Query, names: Query) => Query
  columns: Columns<AnyRecord>
  /** `asked` is the request that found the row. */
  opens: (row: AnyRecord, asked: Query) => Link | undefined
}

/** How many days each period goes back from today. */
const daysBack = [undefined, 0, 30, 183, 365]
const timeType = {
  title: '交易日期',
  value: 0,
  options: optionsOf(['全部', '今天', '一个月', '半年', '一年']),
}
function period({ timeType }: Query) {
  const days = daysBack[Number(timeType)]
  const today = dateLib()
  return {
    timeType: Number(timeType),
    start_time: days === undefined ? '' : formatDate(today.subtract(days, 'day')),
    end_time: days === undefined ? '' : formatDate(today),
  }
}

export const flow: BoardList = {
  url: '/project/project/statis/water/list',
  search: {
    type: { title: '款项类型', kind: 'elTreeSelect' },
    firm_account: { title: '资金账户', from: 'account' },
    timeType,
  },
  asks(filter, names) {
    const [type, funds_type = ''] = String(filter.type || 0).split('/')
    const { firm_account } = filter
    const named = { type_name: names.type, firm_account_name: names.firm_account }
    return { type, funds_type, firm_account, ...named, ...period(filter) }
  },
  columns: {
    交易日期: 'trade_time',
    款项类型: 'funds_type_name',
    '交易金额(元)': { money: 'trade_money' },
    交易对象: 'trade_object',
    账户名称: 'firm_account_name',
  },
  opens: row => causeOf(row as Parameters<typeof causeOf>[0], '流水详情'),
}

const bills: readonly (RecordType | undefined)[] = [
  undefined,
  'open_invoice',
  'receive_invoice',
  'outer_business',
]
export const invoices: BoardList = {
  url: '/project/project/statis/invoice/list',
  search: {
    bills_type: { title: '票据类型', value: 1, options: optionsOf({ 1: '开票', 2: '收票', 3: '外经证' }) },
    invoice_type: { title: '发票类型', options: optionsOf(invoiceTypeLabels) },
    timeType,
  },
  starts: { bills_type: 0 },
  asks: ({ bills_type, invoice_type, ...filter }) => ({
    bills_type: Number(bills_type),
    invoice_type,
    ...period(filter),
  }),
  columns: {
    日期: 'invoice_time',
    抬头: ({ invoice_title_name, invoice_unit_name }) => invoice_title_name || invoice_unit_name || '无',
    发票类型: ({ invoice_type }) => labelOf(invoiceTypeLabels, invoice_type),
    '开票金额(元)': { money: 'invoice_money' },
    经手人: ({ principal_name, creator_name }) => principal_name || creator_name || '无',
  },
  /** If the search isn't limited to one type of bill, the row tells its type. */
  opens({ id, marking }, { bills_type }) {
    const type = bills[Number(bills_type)] ?? marking
    return type && [type, id]
  },
}

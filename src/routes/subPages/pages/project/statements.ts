import type { Card } from '@/records/family'
import type { AnyFields } from '@/records/fields'
import type { AnyRecord } from '@/records/record'
import { stateField } from '@/records/states'
import { invoiceTypeLabels } from '@/utils/labels'
import { yuan } from '@/utils/money'

export const fields: AnyFields = {
  invoice_type: stateField('invoice_type', {
    1: { text: invoiceTypeLabels[1], color: '#2191FF' },
    2: { text: invoiceTypeLabels[2], color: '#01AA3F' },
  }),
}
const invoice = (rows: Card<AnyRecord>['rows']) => ({
  title: 'invoice_title_name',
  // The list also has requests for invoices that haven't been issued yet.
  tags: ['invoice_type', ({ status }: AnyRecord) => (status === 0 ? '未开票' : undefined)],
  rows,
})

/** The path and the card for the money flow, and for issued and received invoices. */
export const statements = {
  flow: {
    url: '/project/project/statis/water/list',
    card: {
      rows: [
        { 交易日期: 'trade_time', 款项类型: 'funds_type_name' },
        { 交易金额: (row: AnyRecord) => yuan(row.trade_money) },
        { 交易对象: 'trade_object' },
        { 交易账户: 'firm_account_name' },
      ],
    },
  },
  open: {
    url: '/finance/open_invoice/list',
    card: invoice([{ 开票日期: 'invoice_time' }, { 开票金额: (row: AnyRecord) => yuan(row.invoice_money) }]),
  },
  receive: {
    url: '/finance/receive_invoice/list',
    card: invoice([
      { 收票日期: 'invoice_time' },
      { 收票金额: (row: AnyRecord) => yuan(row.invoice_money) },
      { 收票税额: 'invoice_tax_money' },
    ]),
  },
}
/** The current search: what to list, and the body of the request. */
export interface Search {
  kind: keyof typeof statements
  body: object
}

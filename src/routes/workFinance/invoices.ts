import { listTaxRates } from '@/api'
import { wholeList } from '@/api/records'
import type { InvoiceItem } from '@/platform/pageAnswers'
import { openPage } from '@/platform/pages'
import type { OwnFields } from '@/records/fields'
import type { Lines } from '@/records/lines'
import type { Amount, Id, Rows } from '@/records/record'
import { invoiceTypeLabels, labelOf } from '@/utils/labels'
import { money, splitInvoiceTax } from '@/utils/money'

export type { InvoiceItem }

/* Shared by requests for invoices and received invoices. Both have a table of invoices. */

export const invoiceTitle = (record: {
  invoice_type: Id
  invoice_title_name: string
  invoice_money: Amount
}) =>
  [
    labelOf(invoiceTypeLabels, record.invoice_type),
    record.invoice_title_name,
    money(record.invoice_money),
  ].join('_')

export const newInvoice = (): InvoiceItem => ({
  invoice_number: '',
  money: 0,
  tax_rate: 0,
  tax_money: 0,
  total_money: 0,
  remark: '',
})

/** Opens the page that reads an invoice from a photo. Resolves when the user has confirmed the result. */
export const readInvoice = () =>
  new Promise<InvoiceItem>(take =>
    openPage('workFinance/pages/invoiceOpen/uploadImg', {}, { 'upload-identify': take }),
  )

export const invoiceColumns: Rows<InvoiceItem> = {
  发票编号: 'invoice_number',
  价税合计: 'total_money',
  税率: 'tax_rate',
  税额: 'tax_money',
  '不含税金额(元)': 'money',
  备注: 'remark',
}

async function taxRates() {
  const { list } = await listTaxRates({ ...wholeList, structure: 0, status: '' })
  return list.map(({ name }: { name: string }) => ({ text: name, value: name }))
}

/** The fields of an invoice with a single tax rate. `invoiceSplit` computes the tax and the net amount. */
export const invoiceFields: OwnFields<InvoiceItem> = {
  invoice_number: { title: '发票编号' },
  total_money: { title: '价税合计(元)', kind: 'inputNumber', signed: true },
  tax_rate: { title: '税率', kind: 'select', options: taxRates },
}
export const invoiceSplit: NonNullable<Lines<object, InvoiceItem>['computed']> = {
  tax_money: invoice => splitInvoiceTax(invoice.total_money, invoice.tax_rate).tax_money,
  money: invoice => splitInvoiceTax(invoice.total_money, invoice.tax_rate).money,
}

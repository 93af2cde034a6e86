import { isSame } from '@/forms/choices'
import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { invoiceTypeLabels, optionsOf } from '@/utils/labels'
import { difference } from '@/utils/money'
import { contractOfProject } from '../../projectFields'
import { ofContract } from '../contracts'
import {
  type InvoiceItem,
  invoiceFields,
  invoiceSplit,
  invoiceTitle,
  newInvoice,
  readInvoice,
} from '../invoices'

interface ReceivedInvoice extends Filed {
  project_id: Id
  project_name: string
  contract_id: Id
  contract_name: string
  invoice_unit: Id
  invoice_type: Id
  invoice_title_name: string
  invoice_money: Amount
  invoice_tax_money: Amount
  invoice_time: string
  /** The amounts of the contract, not counting this invoice. */
  contract_money: Amount
  open_invoice_money: Amount
  not_invoiced_money: Amount
  invoice_item: InvoiceItem[]
}

const notInvoiced = ({ contract_money, open_invoice_money }: ReceivedInvoice) =>
  contract_money === '' ? '' : difference(contract_money, open_invoice_money)

const excess = (invoice: ReceivedInvoice) => Number(difference(invoice.invoice_money, notInvoiced(invoice)))

const invoices = {
  title: '发票明细',
  columns: {
    发票编号: 'invoice_number',
    价税合计: 'total_money',
    税率: 'tax_rate',
    '金额(元)': 'money',
    税额: 'tax_money',
    开票日期: 'make_time',
    备注: 'remark',
  },
} as const

export default defineRecord<ReceivedInvoice>({
  marking: 'receive_invoice',
  name: '收票',
  api: '/finance/receive_invoice',
  right: 'financeManagement/invoice/receive',

  given: ofContract,
  computed: { not_invoiced_money: notInvoiced },

  fields: {
    project_id: { from: 'project', clears: ['invoice_unit'] },
    contract_id: {
      from: 'procurement_contract',
      ...contractOfProject,
      fills: {
        invoice_unit: 'invoice_unit',
        contract_money: 'contract_money',
        open_invoice_money: 'open_invoice_money',
      },
    },
    // The search offers all partners, because invoices don't only come from suppliers.
    invoice_unit: { from: (_, searched) => (searched ? 'payer' : 'supplier') },
    invoice_type: { options: optionsOf(invoiceTypeLabels, String) },
    contract_money: { value: 0 },
    open_invoice_money: { value: 0 },
    not_invoiced_money: { value: 0 },
  },

  card: {
    title: invoiceTitle,
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 合同名称: 'contract_id' },
      { '收票金额(元)': ({ invoice_money }) => (Number(invoice_money) ? invoice_money : '') },
      { 申请人: 'creator_name', 收票日期: 'invoice_time' },
      { 所属公司: company },
      { 申请时间: 'createtime' },
    ],
  },

  form: {
    inserts: {
      4: {
        合同金额: 'contract_money',
        '已开票金额(元)': 'open_invoice_money',
        '未开票金额(元)': 'not_invoiced_money',
      },
    },
    computed: { not_invoiced_money: notInvoiced },
    mistake(invoice, stored) {
      const known = isSame(invoice.contract_id, stored.contract_id) ? excess(stored) : 0
      return excess(invoice) > Math.max(0, known) && '收票金额不能大于未开票金额'
    },
    lines: {
      invoice_item: {
        ...invoices,
        add: [
          { text: '发票识别上传', row: readInvoice },
          { text: '添加一行', row: () => ({ ...newInvoice(), make_time: '' }), opens: true },
        ],
        editor: {
          removes: 'at once',
          fields: {
            ...invoiceFields,
            make_time: { title: '开票日期', kind: 'datePicker' },
            remark: { title: '备注' },
          },
        },
        computed: invoiceSplit,
        totals: { invoice_money: 'total_money', invoice_tax_money: 'tax_money' },
      },
    },
  },

  detail: { tables: { invoice_item: { ...invoices, optional: true } } },
})

import { defineEntries } from '@/records/defineEntries'
import { today } from '@/utils/dates'
import {
  type InvoiceItem,
  invoiceColumns,
  invoiceFields,
  invoiceSplit,
  newInvoice,
  readInvoice,
} from '../../invoices'

interface Registration {
  principal: number
  invoice_time: string
  issue_attachment_id: string
  invoice_item: InvoiceItem[]
}

/** Registers the invoices that were issued for a request. */
export default defineEntries<Registration>({
  register: {
    title: '开票登记',
    url: '/finance/open_invoice/register',
    fields: {
      principal: { title: '开票负责人', kind: 'userNameSelect', self: true },
      invoice_time: { title: '开票日期', kind: 'datePicker', value: today },
      issue_attachment_id: { title: '开票附件', kind: 'CustomFileUpload' },
    },
    lines: {
      invoice_item: {
        title: '发票明细',
        columns: invoiceColumns,
        add: [
          { text: '发票识别上传', row: readInvoice },
          { text: '添加一行', row: newInvoice, opens: true },
        ],
        removes: true,
        editor: { removes: 'at once', fields: { ...invoiceFields, remark: { title: '备注' } } },
        computed: invoiceSplit,
      },
    },
    back: 2,
  },
})

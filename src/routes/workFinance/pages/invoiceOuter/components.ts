import { defineEntries } from '@/records/defineEntries'
import { today } from '@/utils/dates'
import type { OuterBusiness } from '../invoiceOuter'

/** Issues an approved certificate, and writes it off when the work is finished. */
export default defineEntries<OuterBusiness>({
  issue: {
    title: '外经证开具',
    url: '/finance/outer_business/issue',
    fields: {
      outer_issuer: { title: '外经证开具人', kind: 'userNameSelect', self: true },
      invoice_time: { title: '开具日期', kind: 'datePicker', value: today },
      issue_remark: { title: '备注', kind: 'textarea' },
      issue_attachment_id: { title: '开具附件', kind: 'CustomFileUpload' },
    },
    back: 2,
  },
  cancel: {
    title: '外经证核销',
    url: '/finance/outer_business/cancel',
    fields: {
      cancel_man: { title: '核销人', kind: 'userNameSelect', self: true, fixed: true },
      cancel_time: { title: '核销日期', kind: 'datePicker', value: today },
      cancel_remark: { title: '核销备注', kind: 'textarea' },
    },
    back: 2,
  },
})

import type { PageEntry } from '@/records/defineEntries'

/** A page that registers the payment of a fee. `remark` and `files` are the names of these fields in the request. */
export const feePayment = (
  title: string,
  url: string,
  { remark = 'remark', files = 'attachment_id' } = {},
): PageEntry<Record<string, unknown>> => ({
  title,
  url,
  fields: {
    pay_time: { title: '支付日期', kind: 'datePicker', required: true },
    firm_account: { title: '支付账户', required: true, from: 'account' },
    funds_type: { title: '款项类型', required: true, from: 'other_exp_subject' },
    [remark]: { title: '支付备注', kind: 'textarea' },
    [files]: { title: '附件', kind: 'CustomFileUpload' },
  },
  back: 2,
})

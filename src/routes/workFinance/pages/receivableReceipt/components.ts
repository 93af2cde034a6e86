import { defineEntries } from '@/records/defineEntries'
import type { Amount, Filed, Id } from '@/records/record'
import { optionsOf } from '@/utils/labels'

interface Arrival extends Filed {
  receipt_money: Amount
  funds_type: Id
  receipt_time: string
  pay_type: Id
  firm_account: Id
  bills_type: Id
  remark: string
  attachment_id: string
}

/** Confirms that expected money has arrived. The server then creates a receipt. */
export default defineEntries<Arrival>({
  receive: {
    title: '确认到账',
    url: '/finance/receivable_receipt/receive',
    starts: { api: '/finance/receivable_receipt' },
    fields: {
      receipt_money: { title: '应收金额(元)', kind: 'disabledInput' },
      funds_type: { title: '款项类型', from: 'pro_inc_subject', fixed: true },
      receipt_time: { title: '到账日期', kind: 'datePicker', required: true },
      pay_type: { title: '到账方式', from: 'pay_type' },
      firm_account: { title: '到账账户', required: true, from: 'account' },
      bills_type: {
        title: '到账后默认转为',
        kind: 'radio',
        options: optionsOf({ 1: '转为项目收款', 2: '转为日常收款' }, String),
        value: receivable => receivable.bills_type || '1',
      },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    sends: ({ id }, entered) => ({ ...entered, id, deliver_man: '', approve_status: 0 }),
    back: 2,
  },
})

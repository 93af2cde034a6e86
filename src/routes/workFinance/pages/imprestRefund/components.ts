import { defineEntries } from '@/records/defineEntries'
import type { Amount, Filed, Id } from '@/records/record'
import { useUserStore } from '@/store/user'

interface Arrival extends Filed {
  refund_money: Amount
  funds_type: Id
  reach_time: string
  reach_remark: string
  reach_attachment_id: string
}

/** Confirms that a repayment has reached the account of the company. */
export default defineEntries<Arrival>({
  reach: {
    title: '确认到账',
    url: '/finance/imprest_refund/reach',
    starts: { api: '/finance/imprest_refund' },
    fields: {
      refund_money: { title: '还款金额(元)', kind: 'disabledInput' },
      funds_type: { title: '款项类型', from: 'pro_inc_subject', fixed: true },
      reach_time: { title: '到账日期', kind: 'datePicker', required: true },
      reach_remark: { title: '备注', kind: 'textarea' },
      reach_attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    sends: ({ id }, entered) => ({
      ...entered,
      id,
      reach_man: useUserStore().userInfo?.id,
      deliver_man: '',
    }),
    back: 2,
  },
})

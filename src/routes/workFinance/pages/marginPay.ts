import { defineEntries, type PageEntry } from '@/records/defineEntries'
import type { OwnField } from '@/records/fields'
import type { Filed, Id } from '@/records/record'
import { useUserStore } from '@/store/user'
import { today } from '@/utils/dates'

interface Movement extends Filed {
  funds_type: Id
  firm_account: Id
  pay_time: string
  remark: string
  attachment_id: string
}

/** The path of the request, by the title that the opening page passes as `navTitle`. */
const payments: Readonly<Record<string, string>> = {
  保证金缴纳支付: '/finance/margin_give/pay',
  保函开具支付: '/finance/margin_letter/pay',
  保证金返还支付: '/finance/margin_return/pay',
}
const returns: Readonly<Record<string, string>> = {
  保证金缴纳退回: '/finance/margin_give/return',
  保函开具退回: '/finance/margin_letter/return',
}

function movement(
  title: string,
  url: string,
  account: string,
  funds_type: OwnField<Movement>,
): PageEntry<Movement> {
  const invoice_time = today()
  return {
    title,
    url,
    fields: {
      funds_type,
      firm_account: { title: account, required: true, from: 'account' },
      pay_time: { title: '交易日期', kind: 'datePicker', required: true },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    sends: ({ id = '' }, entered) => ({
      ...entered,
      finance_margin_id: id,
      invoice_time,
      outer_issuer: useUserStore().userInfo?.id,
    }),
    back: 2,
  }
}

export default defineEntries<Movement>({
  playForm({ navTitle = '' }) {
    const url = payments[navTitle]
    return movement(url ? navTitle : '往来款支付', url ?? '/finance/margin_give/pay', '支付账户', {
      title: '款项类型',
      required: true,
      from: 'other_exp_subject',
    })
  },
  returnForm({ navTitle = '' }) {
    const url = returns[navTitle]
    return movement(url ? navTitle : '往来款返还', url ?? '/finance/margin_give/return', '退回账户', {
      title: '款项类型',
      required: true,
      from: 'other_inc_subject',
    })
  },
})

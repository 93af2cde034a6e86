import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { withoutNotified } from '../notified'

interface EverydayReceipt extends Filed {
  title: string
  payer_unit: Id
  funds_type: Id
  pay_type: Id
  firm_account: Id
  receipt_money: Amount
  receipt_time: string
}

export default defineRecord<EverydayReceipt>({
  marking: 'everyday_receipt',
  name: '日常收款',
  api: '/finance/everyday_receipt',
  right: 'financeManagement/receipt/everydayReceipt',

  fields: {
    payer_unit: { from: 'payer' },
    funds_type: { from: 'other_inc_subject' },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
  },

  card: {
    title: 'title',
    rows: [
      { 付款方: 'payer_unit' },
      { 到账方式: 'pay_type', 到账日期: 'receipt_time' },
      { 经办人: 'creator_name' },
      { 所属公司: company },
    ],
  },

  list: { deletes: 'flagged' },
  form: { title: ['payer_unit', 'receipt_money'] },
  detail: { applicant: false, fields: withoutNotified('everyday_receipt') },
})

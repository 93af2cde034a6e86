import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'

/* Settlements of the costs of a bid. Finance has a list of them. They can also be created from a bid opening. */

export interface BidSettlement extends Filed {
  clearing_status: Id
  tender_open_id: Id
  project_name: string
  clearing_time: string
  funds_type: Id
  firm_account: Id
  clearing_money: Amount
  pay_type: Id
  remark: string
  attachment_id: string
}

export const settlementFields: OwnFields<BidSettlement> = {
  tender_open_id: { title: '项目名称', required: true, from: 'tender_open' },
  clearing_time: { title: '到账日期', kind: 'datePicker' },
  funds_type: { title: '款项类型', from: 'other_inc_subject' },
  firm_account: { title: '到账账户', from: 'account' },
  clearing_money: { title: '到账金额(元)', kind: 'inputNumber', value: '0' },
  pay_type: { title: '支付方式', from: 'pay_type' },
  remark: { title: '备注', kind: 'textarea' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
}

export default defineRecord<BidSettlement>({
  marking: 'tender_open_money',
  name: '投标费用结算',
  api: '/tender/bid_money',
  right: 'financeManagement/bidMoney',

  card: {
    title: 'project_name',
    badge: approvalBadge,
    rows: [
      { 到账日期: 'clearing_time', 到账金额: 'clearing_money' },
      { 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },
  form: { fields: settlementFields },
})

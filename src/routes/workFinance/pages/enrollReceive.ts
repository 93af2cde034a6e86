import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { enrollReceiveStatusOptions } from '@/utils/labels'

interface EnrolmentReceipt extends Filed {
  title: string
  tender_id: Id
  project_name: string
  enroll_money_id: Id
  payer_unit: Id
  payer_unit_name: string
  receive_money: Amount
  arrive_time: string
  pay_type: Id
  funds_type: Id
  firm_account: Id
  creator: Id
  status: number
}

export default defineRecord<EnrolmentReceipt>({
  marking: 'tender_enroll_receive',
  name: '报名费收取',
  api: '/tender/enroll/receive',
  right: 'tender/tenderMoney/enrollReceive',
  titles: { list: '报名费收取' },

  fields: {
    tender_id: { from: 'tender_project', fills: { enroll_money_id: () => '' } },
    enroll_money_id: {
      from: 'enroll_money',
      query: ({ tender_id }) => ({ project_id: tender_id }),
      fills: { receive_money: 'pay_money' },
    },
    payer_unit: { from: 'joint_unit' },
    funds_type: { from: 'other_inc_subject' },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
    creator: { from: 'staff' },
    status: { options: enrollReceiveStatusOptions },
  },

  card: {
    title: 'title',
    rows: [
      { 关联项目: 'project_name' },
      { 付款方: 'payer_unit_name' },
      { 到账方式: 'pay_type', 到账日期: 'arrive_time' },
      { 经办人: 'creator_name' },
      { 所属公司: company },
      { 登记日期: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },
  form: { title: ['tender_id', 'payer_unit', 'receive_money'] },
})

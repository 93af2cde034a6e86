import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { contractOf } from '../contracts'

interface Receivable extends Filed {
  title: string
  /** 1 (default): the money of a project. */
  rec_type: Id
  project_id: Id
  payer_unit: Id
  payer_unit_name: string
  funds_type: Id
  receipt_money: Amount
  receipt_time: string
  pay_type: Id
  firm_account_name: string
  /** Who is notified. 1: nobody, 2: departments, 3 and 4: staff. */
  notice_type: Id
  notice_object: Id
  /** 1: the money has arrived. */
  receive_status?: number
}

const isOfProject = ({ rec_type }: Receivable) => Number(rec_type || 1) === 1
const tellsNobody = ({ notice_type }: Receivable) => Number(notice_type) < 2

export default defineRecord<Receivable>({
  marking: 'receivable_receipt',
  name: '应收登记',
  api: '/finance/receivable_receipt',
  right: 'financeManagement/receipt/receivableReceipt',

  fields: {
    rec_type: { clears: ['funds_type'] },
    project_id: {
      from: 'project',
      async fills({ id }) {
        const contract = await contractOf(id)
        return contract
          ? { payer_unit: contract.partya_unit, payer_unit_name: contract.partya_unit_name }
          : {}
      },
    },
    payer_unit: { from: 'payer' },
    funds_type: { from: receivable => (isOfProject(receivable) ? 'pro_inc_subject' : 'other_inc_subject') },
    pay_type: { from: 'pay_type' },
    notice_type: { clears: ['notice_object'] },
    notice_object: {
      value: 0,
      from: ({ notice_type }) => (Number(notice_type) === 2 ? 'department' : 'staff'),
      query: () => ({ type: 'checkbox' }),
    },
  },
  rules: receivable => ({
    project_id: isOfProject(receivable) ? undefined : 'absent',
    notice_object: tellsNobody(receivable) ? 'hidden' : undefined,
  }),

  card: {
    title: 'title',
    rows: [
      { 关联项目: 'project_id' },
      { 付款方: 'payer_unit_name' },
      { 到账方式: 'pay_type', 到账日期: 'receipt_time' },
      { 经办人: 'creator_name', 登记时间: 'createtime' },
      { 所属公司: company },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    computed: { notice_object: receivable => (tellsNobody(receivable) ? 0 : '') },
    title: ['project_id', 'payer_unit', 'receipt_money'],
  },

  detail: {
    blocks: ({ receive_status, receipt_time, firm_account_name }) => [
      Boolean(receive_status) && {
        title: '确认到账信息',
        rows: { 到账日期: receipt_time, 到账账户: firm_account_name },
      },
    ],
    buttons: [
      {
        text: '确认到账',
        right: 'financeManagement/receipt/receivableReceipt/receive',
        when: ({ receive_status }) => !receive_status,
        opens: 'workFinance/pages/receivableReceipt/components/receive',
      },
    ],
  },
})

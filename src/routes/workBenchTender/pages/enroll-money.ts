import { defineRecord } from '@/records/defineRecord'
import { type Amount, type Attachment, company, type Id } from '@/records/record'
import { loadFields } from '@/records/shown/pageFields'
import { approvalBadge, approved } from '@/records/states'
import { labelOf, optionsOf, payCompletionLabels } from '@/utils/labels'
import { type Tender, tenderFields, tenderRules, withPartner } from '../tender'

interface Fee extends Tender {
  title: string
  tender_id: Id
  enroll_receive_id: Id
  pay_money: Amount
  payer_name: string
  close_time: string
  bid_open_time: string
  pay_type: Id
  pay_status: number
  pay_time: string
  funds_type_name: string
  firm_account_name: string
  pay_remark: string
  pay_attachment_list: Attachment[]
  /** Only for the search. */
  supplier: Id
  use_time: string
}

export default defineRecord<Fee>({
  marking: 'tender_enroll_money',
  name: '报名费缴纳',
  api: '/tender/enroll/money',
  calls: { deletes: 'nested' },
  right: 'tender/enroll',

  fields: {
    ...tenderFields,
    tender_id: { from: 'tender_project', fills: { enroll_receive_id: () => '' } },
    enroll_receive_id: {
      from: 'enroll_receive',
      query: ({ tender_id }) => ({ project_id: tender_id }),
      fills: { pay_money: 'receive_money' },
    },
    pay_type: { from: 'pay_type' },
    pay_status: { options: optionsOf(['未支付', '已支付']) },
    supplier: { from: 'supplier' },
    use_time: { range: ['enroll_start_time', 'enroll_end_time'] },
  },

  rules: tenderRules,

  card: {
    title: 'title',
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_name' },
      { 费用截止日期: 'close_time' },
      { '缴纳金额（元）': 'pay_money' },
      { 付款对象: 'payer_name' },
      { 支付状态: 'pay_status', 支付日期: 'pay_time' },
      { 申请人: 'creator_name', 登记时间: 'createtime' },
      { 所属公司: company },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    fields: withPartner('tender_enroll_money'),
    computed: { bid_open_time: ({ close_time, bid_open_time }) => close_time || bid_open_time },
    title: ['tender_id', 'payer_name', 'pay_money'],
  },

  detail: {
    fields: () => loadFields('tender_enroll_money'),
    blocks: fee => [
      {
        title: '支付信息',
        rows: {
          支付状态: labelOf(payCompletionLabels, fee.pay_status),
          支付日期: fee.pay_time,
          款项类型: fee.funds_type_name,
          支付账户: fee.firm_account_name,
          支付备注: fee.pay_remark,
          ...(fee.pay_attachment_list?.length && { 支付附件: fee.pay_attachment_list }),
        },
      },
    ],
    buttons: [
      {
        text: '支付',
        color: '#95d475',
        when: fee => Boolean(fee.btn?.is_pay) && approved<Fee>({ pay_status: 0 })(fee),
        opens: 'workBenchTender/pages/enroll-money/components/play',
      },
    ],
  },
})

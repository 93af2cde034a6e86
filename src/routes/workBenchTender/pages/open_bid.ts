import { listTenderTypes } from '@/api'
import { defineForm } from '@/records/defineForm'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Attachment, Filed, Id } from '@/records/record'
import { labelsOf } from '@/records/shown/texts'
import { approvalBadge, approved } from '@/records/states'
import { clearingStatusOptions, optionsOf, yesNoLabels } from '@/utils/labels'
import settlement, { type BidSettlement, settlementFields } from '../../bidSettlement'

interface BidOpening extends Filed {
  tender_id: Id
  project_name: string
  tender_type: Id
  project_type_name: string
  quoted_money: Amount
  principal_name: string
  manager_name: string
  bid_clerk_name: string
  clearing_status: Id
  clearing_status_name: string
  clearing_time: string
  clearing_money: Amount
  clearing_attachment_id: string
  clearing_attachment_list: Attachment[]
  funds_type: Id
  pay_type: Id
  firm_account: Id
  is_publicity: Id
  publicity_url: string
  /** Only for the search. */
  use_time: string
}

/** The settlement states that users can choose. The server sets 结算中 while a settlement is being approved. */
export const clearingChoices = clearingStatusOptions.filter(({ text }) => text !== '结算中')

/** The text of the settlement state, including 结算中. */
const nameState = ({ clearing_status }: BidOpening) => labelsOf(clearingStatusOptions, clearing_status)

/** The states of tenders that are results of a bid opening. */
async function results() {
  const { list } = await listTenderTypes({ page: 1, page_size: 10_000, status: 1, kind: 1 })
  return optionsOf(Object.fromEntries(list.map(({ id, name }: { id: Id; name: string }) => [id, name])))
}

/** Shows and requires the fields for the costs: none if there are no costs, more if they were paid back. */
function clearingRules(status: number) {
  const shown = status ? 'optional' : 'unasked'
  const known = status ? 'required' : 'unasked'
  const arrived = status === 3 ? 'required' : shown
  return {
    funds_type: known,
    clearing_money: known,
    clearing_time: arrived,
    pay_type: arrived,
    firm_account: arrived,
    clearing_attachment_id: shown,
  } as const
}

export default defineRecord<BidOpening>({
  marking: 'tender_open',
  name: '开标登记',
  api: '/tender/open_bid',
  calls: { deletes: 'nested' },
  right: 'tender/open',

  computed: { clearing_status_name: nameState },

  fields: {
    tender_id: {
      from: 'tender_project',
      fills: { quoted_money: ({ tender_money }) => tender_money || '0.00' },
    },
    tender_type: { from: 'tender_type', options: results },
    clearing_status: { options: clearingStatusOptions },
    clearing_money: { value: '' },
    funds_type: { from: 'other_inc_subject' },
    pay_type: { from: 'pay_type' },
    firm_account: { from: 'account' },
    is_publicity: { options: optionsOf(yesNoLabels) },
    use_time: { range: ['enroll_start_time', 'enroll_end_time'] },
  },

  rules: ({ clearing_status, is_publicity }) => ({
    ...clearingRules(Number(clearing_status)),
    publicity_url: Number(is_publicity) === 1 ? undefined : 'unasked',
  }),

  card: {
    title: 'tender_id',
    badge: approvalBadge,
    rows: [
      { 开标结果: 'tender_type' },
      { 业务负责人: 'principal_name', 项目经理: 'manager_name' },
      { '投标金额(元)': 'quoted_money', 标书员: 'bid_clerk_name' },
      { 结算状态: 'clearing_status' },
      { 登记人: 'creator_name', 登记时间: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },

  detail: {
    buttons: [
      {
        text: '确认到账',
        color: '#95d475',
        when: approved({ clearing_status: 1 }),
        opens: 'workBenchTender/pages/open_bid/form_qr',
      },
    ],
  },
})

/** Confirms that the costs of a bid were paid back, by adding a settlement. */
export const confirmation = defineForm<BidSettlement>('form_qr', settlement, {
  closes: true,
  fields: {
    clearing_status: {
      title: '费用结算状态',
      kind: 'radio',
      required: true,
      options: clearingChoices,
      fixed: true,
    },
    ...settlementFields,
  },
  starts: {
    api: '/tender/open_bid',
    values: (opening: BidOpening) => ({
      ...opening,
      tender_open_id: opening.id,
      clearing_status_name: nameState(opening),
    }),
  },
})

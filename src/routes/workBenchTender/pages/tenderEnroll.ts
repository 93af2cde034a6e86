import { recordApi } from '@/api/records'
import { defineRecord } from '@/records/defineRecord'
import { type Amount, type AnyRecord, company, type Id } from '@/records/record'
import { loadFields, ownFields } from '@/records/shown/pageFields'
import { nameKey } from '@/records/shown/texts'
import { approvalBadge } from '@/records/states'
import { type Tender, tenderFields, tenderRules, withPartner } from '../tender'

interface Enrolment extends Tender {
  /** The tender that the fields were copied from. */
  tender_id: Id
  enroll_time: string
  close_time: string
  bid_open_time: string
  enroll_money: Amount
  pay_type: Id
  pay_time?: string
  /** Only for the search. */
  use_time: string
}

const fields = withPartner('tender_enroll')
/** The chosen tender. Not sent if the user has typed the name instead. */
const tender = ownFields({ tender_id: { title: 'id' } }).map(field => ({ ...field, value: undefined }))

/** Copies the fields that tenders and enrolments share. Others, such as the dates of the enrolment, are kept. */
async function copyTender({ id }: { id: Id }, enrolment: AnyRecord) {
  const [fields, chosen] = await Promise.all([
    loadFields('tender_project'),
    recordApi<AnyRecord>('/tender/project').look(id),
  ])
  // Some servers leave out empty fields.
  for (const { name } of fields) chosen[name] ??= ''
  const shared = Object.keys(enrolment).filter(name => name in chosen)
  const names = shared.flatMap(name => nameKey(chosen, name) ?? [])
  const copied: AnyRecord = Object.fromEntries([...shared, ...names].map(name => [name, chosen[name]]))
  return Object.assign(copied, { attachment_id: chosen.attachment_list ?? [] })
}

export default defineRecord<Enrolment>({
  marking: 'tender_enroll',
  name: '投标报名',
  api: '/tender/enroll',
  calls: { deletes: 'nested' },
  right: 'tender/enroll',

  times: ['close_time', 'bid_open_time'],
  fields: {
    ...tenderFields,
    project_name: { kind: 'input' },
    tender_id: {
      shows: 'project_name',
      opens: 'tender_project',
      from: 'tender_project',
      fills: copyTender,
      clears: ['project_name'],
    },
    pay_type: { from: 'pay_type' },
    use_time: { range: ['enroll_start_time', 'enroll_end_time'] },
  },

  rules: tenderRules,

  card: {
    badge: approvalBadge,
    rows: [
      { 项目名称: 'tender_id' },
      { 报名时间: 'enroll_time' },
      { 投标截止时间: 'close_time' },
      { 开标时间: 'bid_open_time' },
      { 申请人: 'creator_name', 登记时间: 'createtime' },
      { 所属公司: company },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    fields: async () => [...(await fields()), ...tender],
    computed: { bid_open_time: ({ close_time, bid_open_time }) => close_time || bid_open_time },
  },

  detail: {
    fields: async () =>
      (await fields()).map(field =>
        field.name === 'project_name' ? { ...field, name: 'tender_id' } : field,
      ),
    blocks: ({ pay_time }) => [
      Boolean(pay_time) && { title: '报名费支付信息', rows: { 支付日期: pay_time } },
    ],
    buttons: [
      {
        text: '支付',
        color: '#95d475',
        when: ({ btn }) => Boolean(btn?.is_pay),
        opens: 'workBenchTender/pages/tenderEnroll/components/play',
      },
    ],
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import type { Filed, Id, Rows } from '@/records/record'
import { jobStatusLabels, jobStatusOptions, labelOf, optionsOf } from '@/utils/labels'
import { wholeRanges } from '../../searchedDates'
import { newestFirst, staffSearch } from './admin'

interface Renewal {
  start_time: string
  end_time: string
  creator_name: string
  createtime: string
}
interface LabourContract extends Filed {
  admin_id: Id
  username: string
  number: string
  type: number
  contract_term: number
  start_time: string
  end_time: string
  train_sgin: number
  contend_sgin: number
  secrecy_sgin: number
  remark: string
  attachment_id: string
  record_list: Renewal[]

  /** The list contains all staff, including those without a contract. */
  is_contract: number
  contract_id: Id
  department_id: Id
  departmen_name: string
  on_job_status: number
  phone: string
}

const contractTypes = { 1: '固定期限劳动合同', 2: '无固定期限劳动合同', 3: '临时劳动合同' }
const signed = { kind: 'radio', value: 1 } as const
const agreement = { options: optionsOf({ 1: '签订', 2: '未签订' }) }
const fields: OwnFields<LabourContract> = {
  username: { title: '员工名册', kind: 'disabledInput', required: true },
  number: { title: '合同编号' },
  type: { title: '合同类型', kind: 'select', value: 1 },
  contract_term: { title: '合同年限', kind: 'inputNumber', value: 0 },
  start_time: { title: '开始时间', kind: 'datePicker', required: true },
  end_time: { title: '结束时间', kind: 'datePicker', required: true },
  train_sgin: { title: '培训协议', ...signed },
  contend_sgin: { title: '竞业协议', ...signed },
  secrecy_sgin: { title: '保密协议', ...signed },
  remark: { title: '备注', kind: 'textarea' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
}
const renewals: Rows<Renewal> = {
  开始时间: 'start_time',
  结束时间: 'end_time',
  变更人: 'creator_name',
  变更日期: 'createtime',
}

type Tell = (person: LabourContract) => unknown
const isSigned = ({ is_contract }: LabourContract) => Boolean(is_contract)
const ofSigned =
  (tell: Tell): Tell =>
  person =>
    isSigned(person) ? (tell(person) ?? '') : undefined
const ofOthers =
  (tell: Tell): Tell =>
  person =>
    isSigned(person) ? undefined : (tell(person) ?? '')
const form = 'workBenchOawork/pages/adminSign/form'

export default defineRecord<LabourContract>({
  marking: 'admin_sign',
  name: '员工合同',
  api: '/admin/sign',
  right: 'personnel/Staff/sign',
  titles: { list: '员工合同', form: ['员工合同签订', '员工合同续签'] },
  given: ({ userid, username }) => ({
    filter: newestFirst,
    body: { admin_id: userid },
    ...(username && { values: { username } }),
  }),

  fields: {
    ...wholeRanges,
    type: { options: optionsOf(contractTypes) },
    on_job_status: { options: jobStatusOptions },
    train_sgin: agreement,
    contend_sgin: agreement,
    secrecy_sgin: agreement,
  },

  card: {
    title: 'username',
    badge: person => (isSigned(person) ? ['签', '#fff', '#70b9ff'] : ['未', '#666', '#c9c8c8']),
    rows: [
      {
        合同编号: ofSigned(({ number }) => number),
        合同年限: ofSigned(({ contract_term }) => contract_term),
        在职状态: ofOthers(({ on_job_status }) => labelOf(jobStatusLabels, on_job_status)),
        在职部门: ofOthers(({ departmen_name }) => departmen_name),
      },
      {
        合同类型: ofSigned(({ type }) => labelOf(contractTypes, type)),
        手机号: ofOthers(({ phone }) => phone),
      },
      {
        合同时间: ofSigned(({ start_time, end_time }) => [start_time, end_time].join(' - ')),
        所属公司: ofOthers(({ firm_name }) => firm_name),
      },
    ],
  },

  list: {
    tabs: { 已签订合同: { is_contract: 1 }, 未签订合同: { is_contract: 0 } },
    search: staffSearch,
    flat: true,
    readOnly: true,
    deletes: 'none',
    opens: person => (isSigned(person) ? ['admin_sign', person.contract_id] : undefined),
    actions: [
      {
        text: '签订',
        color: '#2191ff',
        right: 'personnel/Staff/sign/add',
        when: person => !isSigned(person),
        opens: form,
        query: ({ id, username }) => ({ userid: id, username }),
      },
      {
        text: '续签',
        color: '#f89207',
        right: 'personnel/Staff/sign/edit',
        when: isSigned,
        opens: form,
        query: ({ id, contract_id, username }) => ({ id: contract_id, userid: id, username }),
      },
    ],
  },

  form: { fields, approvalOf: '' },

  detail: {
    applicant: false,
    edits: ({ admin_id, username }) => ({ userid: admin_id, username }),
    fields: { ...fields, username: { title: '员工名称', kind: 'disabledInput', required: true } },
    tables: {
      record_list: { title: '续签记录', columns: renewals, popup: renewals, popupTitle: '续签记录明细' },
    },
  },
})

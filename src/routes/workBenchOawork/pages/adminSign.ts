import { defineRecord } from '@/records/defineRecord'
import type { Filed, Rows } from '@/records/family'
import { optionsOf } from '@/utils/labels'

interface Renewal {
  start_time: string
  end_time: string
  creator_name: string
  createtime: string
}
interface LabourContract extends Filed {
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
}

const signed = { kind: 'radio', options: optionsOf({ 1: '签订', 2: '未签订' }) } as const
const renewals: Rows<Renewal> = {
  开始时间: 'start_time',
  结束时间: 'end_time',
  变更人: 'creator_name',
  变更日期: 'createtime',
}

export default defineRecord<LabourContract>({
  marking: 'admin_sign',
  name: '员工合同',
  api: '/admin/sign',
  right: 'personnel/Staff/sign',

  detail: {
    applicant: false,
    fields: {
      username: { title: '员工名称', kind: 'disabledInput', required: true },
      number: { title: '合同编号' },
      type: {
        title: '合同类型',
        kind: 'select',
        options: optionsOf({ 1: '固定期限劳动合同', 2: '无固定期限劳动合同', 3: '临时劳动合同' }),
      },
      contract_term: { title: '合同年限', kind: 'inputNumber' },
      start_time: { title: '开始时间', kind: 'datePicker', required: true },
      end_time: { title: '结束时间', kind: 'datePicker', required: true },
      train_sgin: { title: '培训协议', ...signed },
      contend_sgin: { title: '竞业协议', ...signed },
      secrecy_sgin: { title: '保密协议', ...signed },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    tables: {
      record_list: { title: '续签记录', columns: renewals, popup: renewals, popupTitle: '续签记录明细' },
    },
  },
})

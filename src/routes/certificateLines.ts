import type { Pickers } from '@/forms/pickerTable'
import type { Lines } from '@/records/lines'
import type { Amount, Id } from '@/records/record'
import { labelOf, optionsOf, projectDutyLabels, projectDutyOptions, yesNoLabels } from '@/utils/labels'

/** The use of a staff certificate in a project or a tender. */
export interface CertificateUse {
  /** 1: 报建用证, 2: 投标用证. In the form of a project it is always 2. */
  type: Id
  /** The project or the tender. Only in applications. */
  project_id?: Id
  admin_cert_id: Id
  cert_station: Id
  admin_id: Id
  username: string
  type_name: string
  user_status: Id
  /** 1: the holder is available, 2: in use. Set by the server. */
  use_status?: number
  is_lock: number
  staff_cert_cost: Amount
  start_use_time: string
  may_end_time: string
  remark: string
}

export const dutyOf = (use: CertificateUse) => labelOf(projectDutyLabels, use.cert_station)
export const lockOf = (use: CertificateUse) => labelOf(yesNoLabels, use.is_lock)

/** The initial values for the use of a certificate. */
export const startOfUse = (certificate: Pickers['certificate']['record']) => ({
  admin_cert_id: certificate.id,
  cert_station: '',
  admin_id: certificate.admin_id,
  username: String(certificate.username),
  type_name: String(certificate.type_name),
  user_status: certificate.admin_status,
  is_lock: 0,
  staff_cert_cost: '0.00',
  start_use_time: '',
  may_end_time: '',
  remark: '',
})

/** The lines of staff certificates in a record. `purpose` returns what they are used for. */
export const certificateLines = <T>(
  purpose: (record: T) => Pick<CertificateUse, 'type' | 'project_id'>,
): Lines<T, CertificateUse> => ({
  title: '明细（人员证书）',
  optional: true,
  popupTitle: '明细',
  columns: { 项目职责: dutyOf, 姓名: 'username', 证书类型: 'type_name' },
  key: 'admin_cert_id',
  live: true,
  add: [
    {
      text: '证书库选择',
      from: 'certificate',
      row: (certificate, record) => ({ ...startOfUse(certificate), ...purpose(record) }),
    },
  ],
  editor: {
    fields: {
      username: { title: '姓名', kind: 'disabledInput' },
      cert_station: {
        title: '项目职责',
        kind: 'select',
        options: projectDutyOptions,
        required: true,
        placeholder: '请选择项目职责',
      },
      is_lock: { title: '是否锁证', kind: 'radio', options: optionsOf(yesNoLabels), required: true },
      staff_cert_cost: { title: '使用费用(元/月)', kind: 'inputNumber' },
      start_use_time: { title: '开始使用时间', kind: 'datePicker' },
      may_end_time: {
        title: '预计结束时间',
        kind: 'datePicker',
        required: true,
        placeholder: '请选择预计结束时间',
      },
      remark: { title: '备注', kind: 'textarea' },
    },
  },
})

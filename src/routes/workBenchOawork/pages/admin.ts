import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import type { Filed, Id, Query, Rows } from '@/records/record'
import {
  certStatusLabels,
  certUseStatusLabels,
  educationOptions,
  jobStatusOptions,
  labelOf,
  optionsOf,
  projectStatusLabels,
  sexOptions,
  yesNoLabels,
} from '@/utils/labels'
import { wholeRanges } from '../../searchedDates'

interface Certificate {
  type_name: string
  number: string
  use_status: number
  cert_status: number
}
interface CertificateUse {
  type: number
  project_name: string
  project_status: number
  firm_name: string
  type_name: string
  is_lock: number
}
interface Person extends Filed {
  username: string
  sex: number
  politics_visage: number
  marriage: number
  native_place: string
  id_number: string
  email: string
  academy: string
  specialty: string
  education: number
  present_address: string
  urgent_contact: string
  urgent_phone: string
  entry_time: string
  official_time: string
  bank_opening: string
  bank_account: string
  is_social_security: number
  social_security: string
  social_start_time: string
  on_job_status: number
  leave_time: string
  remark: string
  attachment_id: string
  /** The server's spelling. */
  departmen_name: string
  department_id: Id
  phone: string
  cert_list: Certificate[]
  use_cert_list: CertificateUse[]
}

const uses: Rows<CertificateUse> = {
  用证类型: use => labelOf({ 1: '报建用证', 2: '投标用证' }, use.type),
  项目状态: use => labelOf(projectStatusLabels, use.project_status),
  项目名称: 'project_name',
  所属公司: 'firm_name',
  证书类型: 'type_name',
  是否锁证: use => labelOf(yesNoLabels, use.is_lock),
}

/** The search fields for staff, in lists and in pickers. */
export const staffSearch: OwnFields<
  Pick<Person, 'username' | 'firm_id' | 'department_id' | 'on_job_status'>
> = {
  username: { title: '员工姓名' },
  firm_id: { title: '所属公司' },
  department_id: { title: '所属部门', kind: 'elTreeSelect' },
  on_job_status: { title: '在职状态' },
}
export const newestFirst: Query = { sort: 'desc', sort_field: 'id' }

/** The staff archive. It is maintained elsewhere and read-only here. */
export default defineRecord<Person>({
  marking: 'admin_user',
  name: '人员档案',
  api: '/admin/user',
  right: '',
  titles: { list: '人员档案' },
  given: () => ({ filter: newestFirst }),

  fields: { ...wholeRanges, sex: { options: sexOptions }, on_job_status: { options: jobStatusOptions } },

  card: {
    title: ({ username, sex }) => `${username} ${labelOf(sexOptions, sex)}`,
    rows: [
      { 在职状态: 'on_job_status', 在职部门: 'departmen_name' },
      { 手机号: 'phone' },
      { 所属公司: 'firm_name' },
      { 登记人: 'creator_name', 登记时间: 'createtime' },
    ],
  },

  list: { search: staffSearch, flat: true, readOnly: true, deletes: 'none' },

  detail: {
    applicant: false,
    edits: false,
    fields: {
      username: { title: '员工名称' },
      sex: { title: '性别' },
      firm_name: { title: '所属公司' },
      department_name: { title: '所属部门' },
      politics_visage: { title: '政治面貌', options: optionsOf({ 1: '群众', 2: '党员' }) },
      marriage: { title: '婚姻情况', options: optionsOf({ 1: '未婚', 2: '已婚' }) },
      native_place: { title: '籍贯' },
      id_number: { title: '身份证号' },
      email: { title: '电子邮箱' },
      academy: { title: '毕业院校' },
      specialty: { title: '所学专业' },
      education: { title: '学历', options: educationOptions },
      present_address: { title: '现住地址' },
      urgent_contact: { title: '紧急联系人' },
      urgent_phone: { title: '紧急联系人电话' },
      entry_time: { title: '入职时间' },
      official_time: { title: '转正时间' },
      bank_opening: { title: '开户行' },
      bank_account: { title: '银行账户' },
      is_social_security: { title: '社保状态', options: optionsOf(['无', '有']) },
      social_security: { title: '社保账户' },
      social_start_time: { title: '社保开始时间' },
      on_job_status: { title: '在职状态' },
      leave_time: { title: '离职时间' },
      remark: { title: '备注', kind: 'textarea' },
      attachment_id: { title: '附件', kind: 'CustomFileUpload' },
    },
    tables: {
      cert_list: {
        title: '证书信息',
        columns: {
          使用状态: certificate => labelOf(certUseStatusLabels, certificate.use_status),
          证书类别: 'type_name',
          证书编号: 'number',
          证书状态: certificate => labelOf(certStatusLabels, certificate.cert_status),
        },
      },
      use_cert_list: { title: '借用记录', columns: uses, popup: uses, popupTitle: '借用明细' },
    },
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { licenseStatusOptions, optionsOf, yesNoLabels } from '@/utils/labels'

export interface License extends Filed {
  title: string
  type_id: Id
  type_name: string
  issue_time: string
  long_valid: number
  last_time: string
  status: number
}

const isLong = ({ long_valid }: License) => Number(long_valid) === 1
const unlessLong = (field: 'last_time' | 'issue_time') => (license: License) =>
  isLong(license) ? undefined : license[field]

export default defineRecord<License>({
  marking: 'license_info',
  name: '证照',
  api: '/licensecert/license',
  right: 'enterpriseLicense/licenseList',

  fields: {
    type_id: { from: 'license_type' },
    long_valid: { options: optionsOf(yesNoLabels) },
    status: { options: licenseStatusOptions },
    createtime: { range: ['reach_time_start', 'reach_time_end'] },
  },
  rules: license => ({ last_time: isLong(license) ? 'absent' : undefined }),

  card: {
    title: 'title',
    badge: {
      field: 'status',
      styles: { 0: ['在册', '#01aa3f'], 1: ['借出', '#f89207'], 2: ['到期', '#f56c6c'] },
    },
    rows: [
      { 证照分类: 'type_name' },
      { '': license => (isLong(license) ? '长期有效' : undefined) },
      { 证照到期时间: unlessLong('last_time'), 发证日期: unlessLong('issue_time') },
      { 所属公司: 'firm_name' },
      { 登记人: 'creator_name', 登记时间: 'createtime' },
    ],
  },

  list: {
    tabs: { 全部数据: { expire_status: 0 }, 即将到期: { expire_status: 1 }, 已到期: { expire_status: 2 } },
    deletes: 'any',
  },

  form: { approval: 'always' },

  detail: { applicant: false },
})

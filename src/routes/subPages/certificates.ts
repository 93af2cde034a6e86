import type { Card } from '@/records/family'
import type { Fields } from '@/records/fields'
import type { Id } from '@/records/record'
import { certHolderUseStatusLabels, certStatusOptions, labelOf } from '@/utils/labels'

export interface Certificate {
  id: Id
  username: string
  admin_use_status: number
  type_name: string
  cert_status: number
  firm_name: string
  departmen_name: string
}

export const certificateCard: Card<Certificate> = {
  title: ({ username, admin_use_status }) =>
    `${username ?? ''} ${labelOf(certHolderUseStatusLabels, admin_use_status - 1)}`,
  rows: [
    { 证书分类: 'type_name', 证书状态: 'cert_status' },
    { 所属公司: 'firm_name', 部门: 'departmen_name' },
  ],
}
export const certificateFields: Fields<Certificate> = { cert_status: { options: certStatusOptions } }

import type { Amount, Id } from '@/records/family'
import type { Link } from '@/records/links'
import { labelOf, projectPropertyOptions, projectStatusLabels } from '@/utils/labels'

/* What the reports on the company's finance have in common. */

export interface ProjectRow {
  id: Id
  project_name: string
  property: Id
  project_status: Id
  principal_name: string
  owner_unit_name: string
}

/** These reports come whole. */
export const whole = { page: 1, page_size: 9999 }

export const searched = {
  firm_id: { title: '所属公司' },
  project_name: { title: '项目名称' },
  property: { title: '项目属性', options: projectPropertyOptions },
  principal: { title: '业务负责人', from: 'staff' },
  owner_unit: { title: '建设单位', from: 'owner' },
  time: { title: '交易时间', kind: 'dateRange' },
} as const

export const projectLink = {
  text: 'project_name',
  opens: ({ id }: { id: Id }): Link => ['project_list', id],
} as const
export const projectStatus = ({ project_status }: ProjectRow) => labelOf(projectStatusLabels, project_status)

export interface Deposits extends ProjectRow {
  mar_pay: Amount
  mar_pay_ret: Amount
  mar_rec: Amount
  mar_ret: Amount
  mar_let: Amount
  mar_let_pre: Amount
}
export const deposits = {
  '累计缴纳(元)': { money: 'mar_pay' },
  '累计退回(元)': { money: 'mar_pay_ret' },
  '累计收取(元)': { money: 'mar_rec' },
  '累计返还(元)': { money: 'mar_ret' },
  '累计保函费用(元)': { money: 'mar_let' },
  '累计保函支付费(元)': { money: 'mar_let_pre' },
} as const

import { wholeList } from '@/api/records'
import { defineReport } from '@/records/defineReport'
import type { Amount, Id, Link } from '@/records/record'
import { labelOf, projectPropertyOptions, projectStatusLabels } from '@/utils/labels'
import { firm_id } from './company'

/* Shared by the reports on the company's finance. */

export interface ProjectRow {
  id: Id
  project_name: string
  property: Id
  project_status: Id
  principal_name: string
  owner_unit_name: string
}

export const searched = {
  firm_id,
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

interface Advances extends ProjectRow {
  creator_name: string
  apply_money: Amount
  paid_money: Amount
  redund_money: Amount
  deduction_money: Amount
  not_redund_money: Amount
}

/** A report about advances for projects, with the applicant (`cre_imp`) or the project (`pro_imp`) first. */
export function advanceReport(title: string, kind: 'cre_imp' | 'pro_imp') {
  const { firm_id, project_name, property, principal, owner_unit } = searched
  const applicant = { 申请人: 'creator_name' } as const
  const project = { 项目名称: projectLink, 项目属性: 'property', 项目状态: projectStatus } as const
  return defineReport<Advances>({
    title,
    url: `/finance/report/finance/${kind}/list`,
    body: wholeList,
    search: {
      firm_id,
      project_name,
      property,
      principal,
      creator: { title: '申请人', from: 'staff' },
      owner_unit,
    },
    columns: {
      ...(kind === 'cre_imp' ? { ...applicant, ...project } : { ...project, ...applicant }),
      '申请金额(元)': { money: 'apply_money' },
      '已支付(元)': { money: 'paid_money' },
      '已还款(元)': { money: 'redund_money' },
      '抵用冲抵(元)': { money: 'deduction_money' },
      '剩余待还(元)': { money: 'not_redund_money' },
      业务负责人: 'principal_name',
      建设单位: 'owner_unit_name',
    },
    total: '项目名称',
  })
}

import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { yuan } from '@/utils/money'

interface Budget extends Filed {
  budget_title: string
  project_id: Id
  project_name: string
  budget_money: Amount
  compile_time: string
}

/** The filters for projects that don't have this budget yet. */
const signs = { income: 'inc_budget_sign', direct: 'dir_budget_sign', indirect: 'ind_budget_sign' } as const

/** Declares a budget of a project: income, direct costs or indirect costs. Only their names differ. */
export const defineBudget = (kind: keyof typeof signs, name: string) =>
  defineRecord<Budget>({
    marking: `${kind}_budget`,
    name,
    api: `/project/budget/${kind}`,
    right: `projectManagement/budget/${kind}`,

    fields: { project_id: { from: 'project', query: () => ({ [signs[kind]]: '0' }), fixed: 'edit' } },

    card: {
      title: 'budget_title',
      badge: approvalBadge,
      rows: [
        { 项目名称: 'project_name' },
        { 总金额: budget => yuan(budget.budget_money), 编制日期: 'compile_time' },
        { 编制人: 'creator_name' },
      ],
    },

    detail: { applicant: false },
  })

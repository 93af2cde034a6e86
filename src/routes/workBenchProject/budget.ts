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

/** Which projects have no such budget yet. */
const signs = { income: 'inc_budget_sign', direct: 'dir_budget_sign', indirect: 'ind_budget_sign' } as const

/** What a project is expected to bring in or to cost. The three kinds differ by their names alone. */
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

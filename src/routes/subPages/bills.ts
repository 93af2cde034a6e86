import type { AnyPicker } from '@/records/definePicker'
import type { Card } from '@/records/family'
import type { AnyRecord } from '@/records/record'

/** Lists the approved documents of the project for which the picker was opened. */
export const approvedOfProject = {
  without: ['project_id', 'approve_status'],
  filter: ({ project_id }) => ({ project_id, approve_status: 99 }),
} satisfies Partial<AnyPicker>

/** The card rows of lease settlements and temporary leases in their pickers. */
export const leaseBillRows: Card<AnyRecord>['rows'] = [
  { 项目名称: 'project_name' },
  { 合同名称: 'contract_name' },
  { 供应商: 'supplier_name' },
  { '本次结算金额(元)': 'total_clearing_money', 结算日期: 'clearing_time' },
  { 登记日期: 'createtime', 填报人: 'creator_name' },
  { 所属公司: 'firm_name' },
]

import type { Amount, Card, Fields, Filed, Id } from '@/records/family'

/** A lease settlement, or a machine that came for a short time. */
export interface LeaseBill extends Filed {
  project_name: string
  procurement_contract_id: Id
  contract_name: string
  supplier: Id
  supplier_name: string
  total_clearing_money: Amount
  clearing_time: string
}

export const leaseBillRows: Card<LeaseBill>['rows'] = [
  { 项目名称: 'project_name' },
  { 合同名称: 'contract_name' },
  { 供应商: 'supplier_name' },
  { '本次结算金额(元)': 'total_clearing_money', 结算日期: 'clearing_time' },
  { 登记日期: 'createtime', 填报人: 'creator_name' },
  { 所属公司: 'firm_name' },
]
export const leaseBillFields: Fields<LeaseBill> = {
  procurement_contract_id: { from: 'procurement_contract' },
  supplier: { from: 'supplier' },
}

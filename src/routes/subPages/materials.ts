import type { Card } from '@/records/family'
import type { Amount, Id } from '@/records/record'

/** A material, from the library, the stock or a line of a document. */
export interface Material {
  id: Id
  name: string
  number: string
  spec: string
  unit: string
  brand: string
  type_id: Id
  type_name: string
}
/** The quantities of a material that a project has planned, requested and in stock. */
export interface Demand {
  total_plan: Amount
  total_brauch: Amount
  total_stock_count: Amount
}

export const materialTitle = ({ name, number }: Material) => `${name} (${number || ''})`
export const materialRows: Card<Material>['rows'] = [
  { 规格型号: 'spec', 单位: 'unit' },
  { 品牌: 'brand', 物品类别: 'type_name' },
]
export const demandRows: Card<Demand>['rows'] = [
  { 计划总量: 'total_plan', 历史需用申请数量: 'total_brauch' },
  { 当前库存数量: 'total_stock_count' },
]

import type { Amount } from '@/records/record'
import { materialBuyStatusOptions } from '@/utils/labels'
import { defineMaterials, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  total_plan: Amount
  history_brauch_count: Amount
  total_stock_count: Amount
  brauch_count: Amount
}
interface Requisition extends OfProject<Line> {
  use_position: string
  use_time: string
  buy_status: number
}

export default defineMaterials<Requisition>({
  kind: 'brauch',
  name: '需用申请',
  fields: { buy_status: { options: materialBuyStatusOptions } },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 使用部位: 'use_position' },
    { 计划使用日期: 'use_time', 计划状态: 'buy_status' },
  ],
  registration: { 申请日期: 'createtime', 申请人: 'creator_name' },
  lines: {
    add: [
      { text: '从材料计划选择', from: 'material_plan_item' },
      { text: '从基础库选择', from: 'material' },
    ],
    figures: picked => ({
      total_plan: picked.total_plan || picked.plan_count || 0,
      history_brauch_count: picked.total_brauch || 0,
      total_stock_count: picked.total_stock_count || 0,
    }),
    enter: { 本次申请数量: 'brauch_count' },
    columns: {
      计划总量: 'total_plan',
      历史需用申请数量: 'history_brauch_count',
      当前库存数量: 'total_stock_count',
      本次申请数量: 'brauch_count',
    },
    more: {
      总计划量: 'total_plan',
      历史需用申请数量: 'history_brauch_count',
      库存数量: 'total_stock_count',
    },
  },
})

import type { Amount, Id } from '@/records/record'
import { quantity } from '@/utils/money'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  out_count: Amount
  before_stock_count: Amount
  refund_stock_count: Amount
  later_stock_count: Amount
}
interface Return extends OfProject<Line> {
  out_id: Id
  refund_stock_man: Id
  refund_stock_time: string
}

export default defineMaterials<Return>({
  kind: 'refund_stock',
  name: '退库单',
  titles: { detail: '退库详情' },
  right: 'refundStock',
  fields: {
    project_id: { clears: ['item'] },
    out_id: { from: 'material_out', ...ofProject, clears: ['item'] },
  },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 退库人: 'refund_stock_man', 退库日期: 'refund_stock_time' },
  ],
  lines: {
    add: [linesOf('出库单', 'material_out_item', 'out_id'), { text: '基础库', from: 'material' }],
    figures: ({ out_count, later_stock_count }) => ({
      out_count: out_count || 0,
      before_stock_count: later_stock_count || 0,
      later_stock_count: later_stock_count || 0,
    }),
    enter: { 退库数量: 'refund_stock_count' },
    computed: {
      later_stock_count: line => quantity.sum(line.before_stock_count, line.refund_stock_count),
    },
    columns: {
      当前库存数量: 'before_stock_count',
      本次退库数量: 'refund_stock_count',
      退库后库存数量: 'later_stock_count',
    },
    popup: {
      出库数量: 'out_count',
      当前库存数量: 'before_stock_count',
      本次退库数量: 'refund_stock_count',
      退库后库存数量: 'later_stock_count',
    },
    more: { 出库数量: 'out_count' },
  },
})

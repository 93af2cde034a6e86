import type { Amount, Id } from '@/records/record'
import { quantity } from '@/utils/money'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  before_stock_count: Amount
  out_count: Amount
  later_stock_count: Amount
}
interface Issue extends OfProject<Line> {
  put_id: Id
  out_man: Id
  out_time: string
  receive_man: Id
}

export default defineMaterials<Issue>({
  kind: 'out',
  name: '出库单',
  titles: { detail: '出库详情' },
  fields: { project_id: { clears: ['item'] }, put_id: { from: 'material_put', ...ofProject } },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 出库人: 'out_man', 出库日期: 'out_time' },
    { 领料人: 'receive_man' },
  ],
  lines: {
    add: [linesOf('入库单', 'material_put_item', 'put_id'), { text: '材料库', from: 'material_stock' }],
    figures({ total_stock_count, stock_count }) {
      const held = total_stock_count || stock_count || 0
      return { before_stock_count: held, later_stock_count: held }
    },
    enter: { 出库数量: 'out_count' },
    computed: {
      later_stock_count: line => quantity.difference(line.before_stock_count, line.out_count),
    },
    columns: {
      出库前库存: 'before_stock_count',
      本次出库数量: 'out_count',
      出库后库存: 'later_stock_count',
    },
    more: { 出库前库存: 'before_stock_count' },
  },
})

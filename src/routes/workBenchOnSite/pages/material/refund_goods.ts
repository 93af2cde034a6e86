import type { Amount, Id } from '@/records/record'
import { quantity } from '@/utils/money'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  put_count: Amount
  before_stock_count: Amount
  refund_goods_count: Amount
  later_stock_count: Amount
}
interface Return extends OfProject<Line> {
  put_id: Id
  supplier: Id
  refund_goods_man: Id
  refund_goods_time: string
}

export default defineMaterials<Return>({
  kind: 'refund_goods',
  name: '退货单',
  titles: { detail: '退货详情' },
  right: 'refundGoods',
  fields: {
    project_id: { clears: ['item'] },
    put_id: { from: 'material_put', ...ofProject, fills: { supplier: 'supplier' }, clears: ['item'] },
  },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 退货人: 'refund_goods_man', 退货日期: 'refund_goods_time' },
  ],
  lines: {
    add: [linesOf('入库单', 'material_put_item', 'put_id'), { text: '基础库', from: 'material' }],
    figures: ({ put_count, total_stock_count }) => ({
      put_count: put_count || 0,
      before_stock_count: total_stock_count || 0,
      later_stock_count: total_stock_count || 0,
    }),
    enter: { 退货数量: 'refund_goods_count' },
    computed: {
      later_stock_count: line => quantity.difference(line.before_stock_count, line.refund_goods_count),
    },
    columns: {
      退货前库存: 'before_stock_count',
      本次退货数量: 'refund_goods_count',
      退货后库存数量: 'later_stock_count',
    },
    popup: {
      入库数量: 'put_count',
      退货前库存: 'before_stock_count',
      本次退货数量: 'refund_goods_count',
      退货后库存数量: 'later_stock_count',
    },
    more: { 入库数量: 'put_count' },
  },
})

import type { Amount, Id } from '@/records/record'
import { optionsOf } from '@/utils/labels'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  buy_count: Amount
  yet_put_count: Amount
  put_count: Amount
  put_price: Amount
  put_money: Amount
}
interface Receipt extends OfProject<Line> {
  supplier: Id
  buy_id: Id
  put_man: Id
  put_time: string
  clearing_status: number
}

export default defineMaterials<Receipt>({
  kind: 'put',
  name: '入库单',
  titles: { detail: '入库详情' },
  fields: {
    buy_id: { from: 'material_buy', ...ofProject },
    clearing_status: { options: optionsOf(['未完成', '已完成']) },
  },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 供应商: 'supplier' },
    { 入库人: 'put_man', 入库日期: 'put_time' },
    { 结算状态: 'clearing_status' },
  ],
  lines: {
    add: [linesOf('采购单', 'material_buy_item', 'buy_id'), { text: '基础库', from: 'material' }],
    figures: picked => ({ buy_count: picked.buy_count || 0, yet_put_count: picked.total_put || 0 }),
    enter: { 入库数量: 'put_count', '入库单价(元)': 'put_price' },
    columns: { '入库单价(元)': 'put_price', 本次入库数量: 'put_count', '总金额(元)': 'put_money' },
    popup: {
      采购单数量: 'buy_count',
      已入库数量: 'yet_put_count',
      '入库单价(元)': 'put_price',
      本次入库数量: 'put_count',
      '总金额(元)': 'put_money',
    },
    more: { 采购单数量: 'buy_count', 已入库数量: 'yet_put_count' },
  },
})

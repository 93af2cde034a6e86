import type { Amount, Id } from '@/records/record'
import { materialClearingStatusOptions } from '@/utils/labels'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  put_price: Amount
  put_count: Amount
  yet_clearing_count: Amount
  clearing_price: Amount
  clearing_count: Amount
  clearing_money: Amount
}
interface Settlement extends OfProject<Line> {
  put_id: Id
  supplier: Id
  clearing_man: Id
  clearing_time: string
  clearing_status: number
  total_clearing_money: Amount
}

export default defineMaterials<Settlement>({
  kind: 'clearing',
  name: '结算单',
  titles: { detail: '结算详情' },
  fields: {
    put_id: { from: 'material_put', ...ofProject, clears: ['item'] },
    clearing_status: { options: materialClearingStatusOptions },
  },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 供应商: 'supplier' },
    { '结算金额（元）': 'total_clearing_money', 结算状态: 'clearing_status' },
    { 结算人: 'clearing_man', 结算日期: 'clearing_time' },
  ],
  lines: {
    add: [linesOf('入库单', 'material_put_item', 'put_id')],
    figures: ({ put_price, put_count, clearing_count }) => ({
      put_price: put_price || 0,
      put_count: put_count || 0,
      yet_clearing_count: clearing_count || 0,
      clearing_price: put_price || 0,
    }),
    enter: { 结算数量: 'clearing_count', '结算单价（元）': 'clearing_price' },
    columns: {
      '结算单价(元)': 'clearing_price',
      本次结算数量: 'clearing_count',
      '小计(元)': 'clearing_money',
    },
    popup: {
      入库数量: 'put_count',
      '入库单价(元)': 'put_price',
      已结算数量: 'yet_clearing_count',
      '结算单价(元)': 'clearing_price',
      本次结算数量: 'clearing_count',
      '小计(元)': 'clearing_money',
    },
    more: { 入库数量: 'put_count', '入库单价(元)': 'put_price', 已结算数量: 'yet_clearing_count' },
  },
  detail: { tabs: { 项目付款明细: () => import('./clearing/Payments.vue') } },
})

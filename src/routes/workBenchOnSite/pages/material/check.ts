import type { Amount } from '@/records/record'
import { today } from '@/utils/dates'
import { stocktakeResultOptions } from '@/utils/labels'
import { exact, quantity } from '@/utils/money'
import { defineMaterials, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  before_stock_count: Amount
  later_stock_count: Amount
  check_count: Amount
}
interface Stocktaking extends OfProject<Line> {
  check_time: string
  check_result: number
  check_prof: number
  check_loss: number
  check_flat: number
}

export default defineMaterials<Stocktaking>({
  kind: 'check',
  name: '材料盘点',
  titles: { form: '盘点', detail: '盘点详情' },
  fields: {
    project_id: { clears: ['item'] },
    check_time: { value: today },
    check_result: { options: stocktakeResultOptions },
  },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 盘点日期: 'check_time' },
    { 盘盈: 'check_prof', 盘亏: 'check_loss' },
    {
      无误: 'check_flat',
      总数: ({ check_prof, check_loss, check_flat }) => exact.sum(check_prof, check_loss, check_flat),
    },
  ],
  lines: {
    add: [{ text: '项目基础库', from: 'material_stock' }],
    figures: ({ total_stock_count, stock_count }) => ({
      before_stock_count: total_stock_count || stock_count || 0,
      check_count: 0,
    }),
    enter: { 盘点数量: 'later_stock_count' },
    computed: {
      // Materials that weren't counted have no difference.
      check_count: ({ later_stock_count: counted, before_stock_count }) =>
        counted === '' ? 0 : quantity.difference(counted, before_stock_count),
    },
    columns: {
      账存数量: 'before_stock_count',
      盘点数量: 'later_stock_count',
      '盘亏(-)/盘盈(+)': 'check_count',
    },
    title: '盘点明细',
    more: { 材料分类: 'type_name', 账存数量: 'before_stock_count' },
  },
})

import type { Amount, Id } from '@/records/record'
import { defineMaterials, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  initial_count: Amount
  initial_price: Amount
  initial_money: Amount
}
interface Opening extends OfProject<Line> {
  initial_man: Id
  initial_time: string
  total_initial_money: Amount
}

export default defineMaterials<Opening>({
  kind: 'initial',
  name: '库存期初',
  titles: { form: '期初', detail: '期初详情' },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 期初金额: 'total_initial_money' },
    { 期初日期: 'initial_time', 入库人: 'initial_man' },
  ],
  lines: {
    add: [{ text: '基础库', from: 'material' }],
    enter: { 数量: 'initial_count', 单价: 'initial_price' },
    columns: { '单价（元）': 'initial_price', 数量: 'initial_count', '合计（元）': 'initial_money' },
  },
})

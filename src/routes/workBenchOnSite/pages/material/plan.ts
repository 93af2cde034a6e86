import type { Amount } from '@/records/record'
import { defineMaterials, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  plan_count: Amount
  plan_price: Amount
  plan_money: Amount
}
interface Plan extends OfProject<Line> {
  total_plan_money: Amount
}

export default defineMaterials<Plan>({
  kind: 'plan',
  name: '材料计划',
  titles: { list: '材料计划列表' },
  fields: { project_id: { from: 'project', query: () => ({ is_material_plan: '0' }) } },
  rows: [{ 项目名称: 'project_id' }, { '计划总金额（元）': 'total_plan_money' }],
  lines: {
    add: [{ text: '从基础库选择', from: 'material' }],
    enter: { 计划总量: 'plan_count', 计划单价: 'plan_price' },
    columns: { 计划总量: 'plan_count', '计划单价（元）': 'plan_price', '总价（元）': 'plan_money' },
    title: '计划明细',
    shown: {
      title: '计划材料明细',
      popup: {
        材料名称: 'name',
        计划总量: 'plan_count',
        '计划单价（元）': 'plan_price',
        '计划金额（元）': 'plan_money',
        材料编号: 'number',
        品牌: 'brand',
        单位: 'unit',
        规格: 'spec',
        备注: 'remark',
      },
    },
  },
})

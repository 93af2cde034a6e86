import { materialBadge } from '@/records/badges'
import { defineRecord } from '@/records/defineRecord'
import type { Amount } from '@/records/family'
import { product } from '@/utils/money'
import { ofProject } from '../../../projectFields'
import { lineOf, type MaterialDocument, type MaterialLine, materialLines } from '../../material'

interface Line extends MaterialLine {
  plan_count: Amount
  plan_price: Amount
  plan_money: Amount
}
interface Plan extends MaterialDocument<Line> {
  plan_theme: string
  total_plan_money: Amount
}

const lines = materialLines<Plan, Line>({
  add: [
    {
      text: '从基础库选择',
      from: 'material',
      ...ofProject,
      row: material => ({ ...lineOf(material), plan_count: 0, plan_price: 0, plan_money: 0 }),
    },
  ],
  columns: { 计划总量: 'plan_count', '计划单价（元）': 'plan_price', '总价（元）': 'plan_money' },
  title: '计划明细',
  entered: {
    plan_count: { title: '计划总量', kind: 'inputNumber', required: true },
    plan_price: { title: '计划单价', kind: 'inputNumber', required: true },
  },
  computed: { plan_money: line => product(line.plan_count, line.plan_price) },
  totals: { total_plan_money: 'plan_money' },
})

export default defineRecord<Plan>({
  marking: 'material_plan',
  name: '材料计划',
  api: '/project/material/plan',
  right: 'sceneMan/material/plan',

  fields: {
    project_id: { from: 'project', query: () => ({ is_material_plan: '0' }) },
  },

  card: {
    title: 'plan_theme',
    badge: materialBadge,
    rows: [
      { 项目名称: 'project_id' },
      { '计划总金额（元）': 'total_plan_money' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: { lines: { item: lines } },

  detail: {
    tables: {
      item: {
        ...lines,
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
  },
})

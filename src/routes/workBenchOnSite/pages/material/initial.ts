import { materialBadge } from '@/records/badges'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Id } from '@/records/family'
import { product } from '@/utils/money'
import { ofProject } from '../../../projectFields'
import { lineOf, type MaterialDocument, type MaterialLine, materialLines } from '../../material'

interface Line extends MaterialLine {
  initial_count: Amount
  initial_price: Amount
  initial_money: Amount
}
interface Opening extends MaterialDocument<Line> {
  initial_theme: string
  initial_man: Id
  initial_time: string
  total_initial_money: Amount
}

export default defineRecord<Opening>({
  marking: 'material_initial',
  name: '库存期初',
  api: '/project/material/initial',
  right: 'sceneMan/material/initial',
  titles: { list: '库存期初', form: '期初', detail: '期初详情' },

  fields: { project_id: { from: 'project' } },

  card: {
    title: 'initial_theme',
    badge: materialBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 材料明细: 'material_detail' },
      { 期初金额: 'total_initial_money' },
      { 期初日期: 'initial_time', 入库人: 'initial_man' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    lines: {
      item: materialLines<Opening, Line>({
        add: [
          {
            text: '基础库',
            from: 'material',
            ...ofProject,
            row: material => ({
              ...lineOf(material),
              initial_count: 0,
              initial_price: 0,
              initial_money: 0,
            }),
          },
        ],
        columns: { '单价（元）': 'initial_price', 数量: 'initial_count', '合计（元）': 'initial_money' },
        entered: {
          initial_count: { title: '数量', kind: 'inputNumber', required: true },
          initial_price: { title: '单价', kind: 'inputNumber', required: true },
        },
        computed: { initial_money: line => product(line.initial_price, line.initial_count) },
        totals: { total_initial_money: 'initial_money' },
      }),
    },
  },
})

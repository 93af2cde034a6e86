import { materialBadge } from '@/records/badges'
import { defineRecord } from '@/records/defineRecord'
import type { Amount } from '@/records/family'
import { optionsOf } from '@/utils/labels'
import { ofProject } from '../../../projectFields'
import {
  followsProject,
  lineOf,
  type MaterialDocument,
  type MaterialLine,
  materialLines,
} from '../../material'

interface Line extends MaterialLine {
  total_plan: Amount
  history_brauch_count: Amount
  total_stock_count: Amount
  brauch_count: Amount
}
interface Requisition extends MaterialDocument<Line> {
  brauch_theme: string
  use_position: string
  use_time: string
  buy_status: number
}

/** What the project has planned, requested and in stock. */
const ofMaterial = ({ total_plan, total_brauch, total_stock_count }: Record<Figure, Amount>) => ({
  total_plan: total_plan || 0,
  history_brauch_count: total_brauch || 0,
  total_stock_count: total_stock_count || 0,
})
type Figure = 'total_plan' | 'total_brauch' | 'total_stock_count'

export default defineRecord<Requisition>({
  marking: 'material_brauch',
  name: '需用申请',
  api: '/project/material/brauch',
  right: 'sceneMan/material/brauch',
  titles: { list: '需用申请' },

  fields: {
    project_id: { from: 'project' },
    buy_status: { options: optionsOf(['未完成采购', '已完成采购']) },
  },

  card: {
    title: 'brauch_theme',
    badge: materialBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 材料明细: 'material_detail' },
      { 使用部位: 'use_position' },
      { 计划使用日期: 'use_time', 计划状态: 'buy_status' },
      { 申请日期: 'createtime', 申请人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    lines: {
      item: materialLines<Requisition, Line>({
        add: [
          {
            text: '从材料计划选择',
            from: 'material_plan_item',
            ...ofProject,
            row: line => ({
              ...lineOf(line),
              ...ofMaterial({ ...line, total_plan: line.plan_count }),
              brauch_count: 0,
            }),
          },
          {
            text: '从基础库选择',
            from: 'material',
            ...ofProject,
            row: material => ({ ...lineOf(material), ...ofMaterial(material), brauch_count: 0 }),
          },
        ],
        follows: followsProject(ofMaterial),
        columns: {
          计划总量: 'total_plan',
          历史需用申请数量: 'history_brauch_count',
          当前库存数量: 'total_stock_count',
          本次申请数量: 'brauch_count',
        },
        more: {
          总计划量: 'total_plan',
          历史需用申请数量: 'history_brauch_count',
          库存数量: 'total_stock_count',
        },
        entered: { brauch_count: { title: '本次申请数量', kind: 'inputNumber', required: true } },
      }),
    },
  },
})

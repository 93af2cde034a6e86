import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { approvalBadge, approved, stateField } from '@/records/states'
import { pullStatusBadges } from '@/utils/labels'
import { wholeRanges } from '../../searchedDates'
import { entered, type GoodsLine, goodsFields, lineOf, withGoods } from '../officeGoods'

export interface PullLine extends GoodsLine {
  manufacturer: Id
  stock_num: Amount
  pull_sum: Amount
}
interface Requisition extends Filed {
  remark: string
  pull_man: Id
  pull_status: number
  deliver_time: string
  pull_item: PullLine[]
}

export const requested = {
  title: '领用清单',
  columns: {
    物品名称: 'name',
    '品牌/规格': 'brand',
    制造商: 'manufacturer',
    计量单位: 'unit',
    库存数量: 'stock_num',
    申领数量: 'pull_sum',
    备注: 'remark',
  },
} as const

export default defineRecord<Requisition>({
  marking: 'office_goods_pull',
  name: '物品领用',
  api: '/oawork/goods_pull',
  right: 'personnel/goodsBuy/officeGoodsPull',
  titles: { list: '物品领用记录' },

  fields: { ...wholeRanges, pull_status: stateField('pull_status', pullStatusBadges) },

  card: {
    title: 'remark',
    badge: approvalBadge,
    tags: ['pull_status'],
    rows: [
      { 申领人: 'pull_man', 出库日期: 'deliver_time' },
      { 所属公司: 'firm_name' },
      { 申请时间: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    lines: {
      pull_item: {
        ...requested,
        add: [
          {
            text: '从物品库中选择',
            from: 'goods',
            row: goods => ({
              ...lineOf(goods),
              manufacturer: goods.manufacturer,
              stock_num: goods.stock_num || 0,
              pull_sum: 0,
            }),
          },
        ],
        removes: true,
        sends: withGoods,
        editor: {
          checks: true,
          fields: {
            name: goodsFields.name,
            brand: goodsFields.brand,
            manufacturer: { title: '制造商', kind: 'disabledInput' },
            unit: goodsFields.unit,
            stock_num: { title: '库存数量', kind: 'disabledInput', required: true },
            pull_sum: { ...entered('申领数量'), placeholder: '请输入数量' },
            remark: { title: '备注' },
          },
        },
      },
    },
  },

  detail: {
    tables: { pull_item: { ...requested, optional: true } },
    inserts: { 1: { 领用状态: 'pull_status', 出库日期: 'deliver_time' } },
    buttons: [
      {
        text: '出库登记',
        when: approved({ pull_status: 0 }),
        opens: 'workBenchOawork/pages/officeGoodsPull/components/pullGoods',
      },
    ],
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { wholeRanges } from '../../searchedDates'

interface Material extends Filed {
  type_id: Id
  type_name: string
  number: string
  name: string
  unit: string
  spec: string
  brand: string
  extend: string
  remark: string
  /** The quantities planned, requested and in stock in the project that the picker was opened for. */
  total_plan: Amount
  total_brauch: Amount
  total_stock_count: Amount
}

export default defineRecord<Material>({
  marking: 'basics_material',
  name: '物资',
  api: '/basics/material',
  right: 'basicInformation/project/material',
  titles: { list: '物资基础库', detail: '物资基础库查看' },
  // Include disabled materials.
  given: () => ({ filter: { status: '' } }),

  fields: { ...wholeRanges, type_id: { from: 'materials_type' } },

  card: {
    title: 'name',
    rows: [
      { 物品编号: 'number', 单位: 'unit' },
      { 物品类别: 'type_id', 规格型号: 'spec' },
      { 品牌: 'brand' },
    ],
  },

  list: { deletes: 'any', fresh: true, flat: true },

  form: {
    fields: {
      type_id: { title: '物品类别', required: true },
      number: { title: '物品编号', required: true },
      name: { title: '物品名称', required: true },
      unit: { title: '单位', required: true },
      spec: { title: '规格型号' },
      brand: { title: '品牌' },
      extend: { title: '其他属性' },
      remark: { title: '备注', kind: 'textarea' },
    },
  },

  detail: { applicant: false },
})

import { defineRecord } from '@/records/defineRecord'
import type { Holding } from '../../stock'

/** The stock of each material, by project. */
export default defineRecord<Holding>({
  name: '材料库存',
  api: '/project/material',
  calls: { list: 'stock' },
  right: 'sceneMan/material/stock',
  titles: { list: '材料库存' },

  card: {
    title: 'name',
    rows: [
      { 项目名称: 'project_name' },
      { 材料类型: 'type_name', 规格型号: 'spec' },
      { 单位: 'unit', 库存数量: 'stock_count' },
    ],
  },

  list: {
    search: {
      project_id: { title: '项目名称', from: 'project' },
      material_detail: { title: '材料名称' },
      exist_stock: {
        title: '项目属性',
        options: [
          { text: '全部', value: '' },
          { text: '无库存', value: 1 },
          { text: '有库存', value: 2 },
        ],
      },
      firm_id: { title: '所属公司' },
    },
    opens: held => [
      'workBenchOnSite/pages/material/stock/look',
      { item: JSON.stringify(held), title: '材料库存详情' },
    ],
    deletes: 'none',
    fresh: true,
    flat: true,
    readOnly: true,
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed } from '@/records/record'
import { optionsOf } from '@/utils/labels'

interface Goods extends Filed {
  name: string
  unit: string
  brand: string
  manufacturer: string
  price: Amount
  remark: string
  attachment_id: string
  inqty_num: Amount
  out_stock_num: Amount
  stock_num: Amount
  stock_status: number
  use_time: string
}

const fields = {
  unit: { title: '计量单位' },
  brand: { title: '品牌/规格' },
  manufacturer: { title: '制造商' },
  price: { title: '单价(元)' },
  remark: { title: '备注' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
} as const

export default defineRecord<Goods>({
  marking: 'office_goods_list',
  name: '物品',
  api: '/oawork/goods',
  right: 'personnel/goodsBuy/officeGoodsList',
  titles: { list: '物品管理' },

  fields: {
    stock_status: { options: optionsOf({ 1: '有库存', 2: '无库存' }) },
    use_time: { range: ['start_time', 'end_time'] },
  },

  card: {
    rows: [
      { 物品名称: 'name', '品牌/规格': 'brand' },
      { 累计入库数量: 'inqty_num', 累计出库数量: 'out_stock_num' },
      { 当前库存数量: 'stock_num' },
      { 所属公司: 'firm_name' },
      { 登记人: 'creator_name', 登记时间: 'createtime' },
    ],
  },

  // Goods are added in bulk, on a separate page.
  list: { deletes: 'flagged', readOnly: true, fresh: true },

  form: { fields: { name: { title: '物品名称', required: true }, ...fields } },
  detail: {
    applicant: false,
    fields: { name: { title: '物品名称' }, firm_name: { title: '所属公司' }, ...fields },
  },
})

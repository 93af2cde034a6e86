import type { Amount, Id } from '@/records/record'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  residue_brauch_count: Amount
  supply_count: Amount
  enquiry_price: Amount
  enquiry_money: Amount
}
interface Enquiry extends OfProject<Line> {
  supplier: Id
  supplier_name: string
  brauch_id: Id
  offerer: string
  offerer_phone: string
  total_enquiry_money: Amount
}

export default defineMaterials<Enquiry>({
  kind: 'enquiry',
  name: '采购询价',
  fields: { brauch_id: { from: 'material_brauch', ...ofProject } },
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 报价单位: 'supplier_name' },
    { 报价人: 'offerer', 报价人电话: 'offerer_phone' },
    { '合计金额（元）': 'total_enquiry_money' },
  ],
  registration: { 申请日期: 'createtime', 申请人: 'creator_name' },
  lines: {
    add: [
      linesOf('从需用申请选择', 'material_brauch_item', 'brauch_id'),
      {
        text: '从基础库选择',
        from: 'material',
        query: ({ project_id }) => ({ project_id, chooseType: 1 }),
      },
    ],
    figures: picked => ({ residue_brauch_count: picked.residue_buy_count ?? '' }),
    enter: { 可提供数量: 'supply_count', '询价单价(元)': 'enquiry_price' },
    columns: { '询价单价(元)': 'enquiry_price', 可提供数量: 'supply_count', 总价: 'enquiry_money' },
    popup: {
      剩余需用申请数量: 'residue_brauch_count',
      '询价单价(元)': 'enquiry_price',
      可提供数量: 'supply_count',
      '总金额(元)': 'enquiry_money',
    },
    more: { 剩余需用申请数量: 'residue_brauch_count' },
    shown: {
      title: '计划材料明细',
      columns: {
        材料名称: 'name',
        '询价单价(元)': 'enquiry_price',
        可提供数量: 'supply_count',
        备注: 'remark',
      },
    },
  },
})

import type { Amount, Id } from '@/records/record'
import { labelOf, optionsOf, yesNoLabels } from '@/utils/labels'
import { quantity } from '@/utils/money'
import { ofProject } from '../../../projectFields'
import { defineMaterials, type MaterialDocument, type MaterialLine } from '../../material'

interface Line extends MaterialLine {
  stock_count: Amount
  before_brauch_count: Amount
  allot_count: Amount
  later_brauch_count: Amount
  allot_price: Amount
  allot_money: Amount
}
interface Transfer extends MaterialDocument<Line> {
  out_project_id: Id
  put_project_id: Id
  brauch_id: Id
  is_out: Id
  out_man: Id
  receive_man: Id
  allot_time: string
  total_allot_money: Amount
}

export default defineMaterials<Transfer>({
  kind: 'allot',
  name: '材料调拨',
  titles: { form: '调拨', detail: '调拨详情', approval: '调拨单' },
  project: 'out_project_id',
  fields: {
    out_project_id: { clears: ['item'] },
    put_project_id: { from: 'project' },
    brauch_id: {
      from: 'material_brauch',
      needs: { put_project_id: ofProject.needs.project_id },
      query: ({ put_project_id }) => ({ project_id: put_project_id }),
      clears: ['item'],
    },
    is_out: {
      options: optionsOf(yesNoLabels),
      value: 0,
      shows: ({ is_out }) => labelOf(yesNoLabels, is_out || 0),
    },
    out_man: { self: true },
    receive_man: { self: true },
  },
  rules({ is_out }) {
    const rule = String(is_out) === '1' ? undefined : 'absent'
    return { out_man: rule, receive_man: rule }
  },
  rows: [
    { 调出项目: 'out_project_id' },
    { 调入项目: 'put_project_id' },
    { 材料明细: 'material_detail' },
    { 调拨日期: 'allot_time', '总金额（元）': 'total_allot_money' },
  ],
  lines: {
    add: [
      {
        text: '项目基础库',
        from: 'material_stock',
        query: ({ out_project_id, brauch_id }) => ({ project_id: out_project_id, brauch_id }),
      },
      {
        text: '需用申请',
        from: 'material_brauch_item',
        when: ({ brauch_id }) => Number(brauch_id) > 0,
        query: ({ brauch_id, out_project_id }) => ({
          project_id: brauch_id,
          params: JSON.stringify({ out_project_id }),
        }),
      },
    ],
    figures({ total_stock_count, stock_count, residue_buy_count, total_buy }) {
      const held = total_stock_count || stock_count || 0
      // Only lines of a requisition have `total_buy`. Some servers leave their `residue_buy_count` empty.
      const isUntold = residue_buy_count === '' && total_buy !== undefined
      const wanted = isUntold ? stock_count || 0 : (residue_buy_count ?? held)
      return { stock_count: held, before_brauch_count: wanted, later_brauch_count: wanted }
    },
    enter: { 调拨数量: 'allot_count', 调拨单价: 'allot_price' },
    computed: {
      // Empty if the material isn't part of a requisition.
      later_brauch_count: ({ before_brauch_count: open, allot_count }) =>
        open === '' ? '' : quantity.difference(open, allot_count),
    },
    columns: { 调拨数量: 'allot_count', 调拨单价: 'allot_price', 小计: 'allot_money' },
    popup: {
      调出项目库存: 'stock_count',
      调拨前需用申请未采购数量: 'before_brauch_count',
      调拨数量: 'allot_count',
      调拨后需用申请未采购数量: 'later_brauch_count',
      调拨单价: 'allot_price',
      小计: 'allot_money',
    },
    more: {
      材料分类: 'type_name',
      调出项目库存: 'stock_count',
      调拨前需用申请未采购数量: 'before_brauch_count',
      调拨后需用申请未采购数量: 'later_brauch_count',
    },
  },
})

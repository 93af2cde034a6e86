import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id, Rows } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { optionsOf } from '@/utils/labels'
import { money, product } from '@/utils/money'
import { wholeRanges } from '../../searchedDates'
import {
  entered,
  type GoodsLine,
  goodsColumns,
  goodsFields,
  lineOf,
  onlyGoods,
  withGoods,
} from '../officeGoods'

interface PutLine extends GoodsLine {
  put_price: Amount
  put_sum: Amount
  put_total: Amount
}
interface Receipt extends Filed {
  source_bills_type: number
  source_bills_id: Id
  supplier: Id
  supplier_phone: Id
  put_time: string
  put_money: Amount
  put_item: PutLine[]
}

const title = '入库清单'
const columns: Rows<PutLine> = {
  ...goodsColumns,
  单价: 'put_price',
  本次采购量: 'put_sum',
  金额: 'put_total',
  备注: 'remark',
}

/** Whether the goods come from a purchase. Otherwise they are chosen from the list of goods. */
const isBought = ({ source_bills_type }: Receipt) => Number(source_bills_type) === 1
const row = (picked: Parameters<typeof lineOf>[0]): PutLine => ({
  ...lineOf(picked),
  put_price: picked.price || 0,
  put_sum: 1,
  put_total: money(picked.price || 0),
})

/** Some servers don't store the amount of a line. Add it here, because unchanged lines are sent back as they are. */
const withTotal = (line: PutLine) => ({
  ...withGoods(line),
  put_total: product(line.put_price, line.put_sum),
})

export default defineRecord<Receipt>({
  marking: 'office_goods_put',
  name: '登记入库',
  api: '/oawork/goods_put',
  right: 'personnel/goodsBuy/officeGoodsPut',
  titles: { list: '登记入库' },

  computed: { put_item: ({ put_item = [] }) => put_item.map(withTotal) },
  fields: {
    ...wholeRanges,
    source_bills_type: { options: optionsOf(['物品库', '采购申请']), clears: ['put_item'] },
    source_bills_id: {
      from: 'goods_buy',
      fills: { supplier: 'supplier', supplier_phone: 'supplier_phone' },
    },
  },
  rules: receipt => ({ source_bills_id: isBought(receipt) ? undefined : 'unasked' }),

  card: {
    badge: approvalBadge,
    rows: [
      { 登记人: 'creator_name', 入库日期: 'put_time' },
      { '入库金额(元)': 'put_money' },
      { 关联采购: 'source_bills_id' },
      { 所属公司: 'firm_name' },
      { 登记时间: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    computed: {
      // Filled in from the purchase, and cleared with it.
      supplier: receipt => (receipt.source_bills_id ? receipt.supplier : ''),
      supplier_phone: receipt => (receipt.source_bills_id ? receipt.supplier_phone : ''),
    },
    lines: {
      put_item: {
        title,
        key: 'goods_id',
        columns,
        add: [
          { text: '从物品库中选择', from: 'goods', when: receipt => !isBought(receipt), row },
          {
            text: '采购主题中选择',
            from: 'goods_buy_item',
            when: isBought,
            needs: { source_bills_id: '请先选择采购主题' },
            query: ({ source_bills_id }) => ({ buyId: source_bills_id }),
            row,
          },
        ],
        removes: true,
        editor: {
          checks: true,
          fields: {
            ...goodsFields,
            put_price: entered('单价'),
            put_sum: entered('本次采购量'),
            remark: { title: '备注' },
          },
        },
        computed: { put_total: ({ put_price, put_sum }) => product(put_price, put_sum) },
        totals: { put_money: 'put_total' },
        sends: line => onlyGoods(withTotal(line), 'put_price', 'put_sum', 'put_total'),
      },
    },
  },

  detail: { tables: { put_item: { title, columns, optional: true } } },
})

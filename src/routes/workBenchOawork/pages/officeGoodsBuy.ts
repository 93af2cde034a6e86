import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { approvalBadge, stateField } from '@/records/states'
import { buyStatusBadges } from '@/utils/labels'
import { money, product } from '@/utils/money'
import { wholeRanges } from '../../searchedDates'
import { entered, type GoodsLine, goodsColumns, goodsFields, lineOf, onlyGoods } from '../officeGoods'

interface BuyLine extends GoodsLine {
  price: Amount
  sum: Amount
  price_total: Amount
  yet_buy_num?: Amount
}
interface Purchase extends Filed {
  creator: Id
  buy_title: string
  arrive_time: string
  buy_price: Amount
  buy_status: number
  buy_item: BuyLine[]
}

const priced = { ...goodsColumns, 单价: 'price', 数量: 'sum', 金额: 'price_total' } as const

/** Some servers don't store the amount of a line. Add it here, because unchanged lines are sent back as they are. */
const withTotal = (line: BuyLine) => ({ ...line, price_total: product(line.price, line.sum) })

export default defineRecord<Purchase>({
  marking: 'office_goods_buy',
  name: '采购申请',
  api: '/oawork/goods_buy',
  right: 'personnel/goodsBuy/officeGoodsBuy',
  titles: { list: '采购申请记录' },

  computed: { buy_item: ({ buy_item = [] }) => buy_item.map(withTotal) },
  fields: { ...wholeRanges, buy_status: stateField('buy_status', buyStatusBadges) },

  card: {
    title: 'buy_title',
    badge: approvalBadge,
    tags: ['buy_status'],
    rows: [
      { 发起人: 'creator_name', 期望到货时间: 'arrive_time' },
      { 预计采购费用: ({ buy_price }) => money(buy_price) },
      { 所属公司: 'firm_name' },
      { 创建时间: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },

  form: {
    lines: {
      buy_item: {
        title: '采购清单',
        columns: { ...priced, 备注: 'remark' },
        add: [
          {
            text: '从物品库中选择',
            from: 'goods',
            row: goods => ({ ...lineOf(goods), price: goods.price || 0, sum: 0, price_total: '0.00' }),
          },
        ],
        removes: true,
        editor: {
          checks: true,
          fields: { ...goodsFields, price: entered('单价'), sum: entered('数量'), remark: { title: '备注' } },
        },
        computed: { price_total: ({ price, sum }) => product(price, sum) },
        totals: { buy_price: 'price_total' },
        sends: line => onlyGoods(withTotal(line), 'price', 'sum', 'price_total'),
      },
    },
  },

  detail: {
    inserts: { 4: { 采购状态: 'buy_status' } },
    tables: {
      buy_item: {
        title: '采购清单',
        optional: true,
        columns: { ...priced, 已采购数量: 'yet_buy_num', 备注: 'remark' },
      },
    },
  },
})

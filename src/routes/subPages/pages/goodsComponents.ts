import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { isEmpty } from '@/records/texts'
import { optionsOf } from '@/utils/labels'
import { exact } from '@/utils/money'

interface Goods {
  id: Id
  name: string
  stock_num: Amount
  brand: string
  firm_id: Id
  firm_name: string
}
interface GoodsBuy extends Filed {
  buy_title: string
  creator: Id
  arrive_time: string
  buy_price: Amount
  buy_status: number
}
interface GoodsBuyItem {
  id: Id
  name: string
  sum: Amount
  yet_buy_num: Amount
  price: Amount
  brand: string
}

const unfinished = 3

export default definePickers({
  officeGoodsListCom: picker<Goods>({
    title: '从物品库中选择',
    event: 'choose-officeGoodsListCom',
    url: '/oawork/goods/list',
    shown: 'name',
    card: { rows: [{ 剩余: 'stock_num', 品牌: 'brand' }, { 所属公司: 'firm_name' }] },
    search: { firm_id: { title: '所属公司' }, name: { title: '物品名称' } },
    filter: { stock_status: 1 },
    body: { expire_status: 0 },
  }),

  officeGoodsBuyCom: picker<GoodsBuy>({
    title: '关联采购申请',
    event: 'choose-officeGoodsBuyCom',
    url: '/oawork/goods_buy/list',
    shown: 'buy_title',
    card: {
      rows: [
        { 发起人: 'creator_name', 期望到货时间: 'arrive_time' },
        { 预计采购费用: 'buy_price' },
        { 所属公司: 'firm_name' },
      ],
    },
    search: {
      buy_title: { title: '采购主题' },
      creator: { title: '申请人', from: 'staff' },
      firm_id: { title: '所属公司' },
      buy_status: {
        title: '采购状态',
        options: optionsOf({ [unfinished]: '未完成采购', 0: '待采购', 1: '部分采购' }),
      },
      createtime: { title: '申请时间', kind: 'dateRange' },
    },
    filter: (_, { buy_status }) => ({
      approve_status: 99,
      buy_status: isEmpty(buy_status) ? unfinished : buy_status,
    }),
  }),

  /** The lines of one purchase request. */
  officeGoodsBuyListCom: picker<GoodsBuyItem>({
    title: '从采购主题中选择',
    event: 'choose-officeGoodsBuyListCom',
    url: '/oawork/goods_buy/item',
    shown: 'name',
    card: {
      rows: [
        { 剩余: line => exact.difference(line.sum, line.yet_buy_num), 单价: 'price' },
        { 品牌: 'brand' },
      ],
    },
    flat: true,
    filter: ({ buyId }) => ({ buy_status: 1, id: buyId }),
    body: { page_size: 1000 },
  }),
})

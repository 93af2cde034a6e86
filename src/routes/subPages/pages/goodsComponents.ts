import { definePickers, picker, pickerOf } from '@/records/definePicker'
import type { Amount, Id } from '@/records/record'
import { optionsOf } from '@/utils/labels'
import { exact } from '@/utils/money'

interface PurchaseLine {
  id: Id
  name: string
  sum: Amount
  yet_buy_num: Amount
  price: Amount
  brand: string
}

const unfinished = 3

export default definePickers({
  officeGoodsListCom: pickerOf(() => import('../../workBenchOawork/pages/officeGoodsList'), {
    title: '从物品库中选择',
    announces: true,
    card: { rows: [{ 剩余: 'stock_num', 品牌: 'brand' }, { 所属公司: 'firm_name' }] },
    search: { firm_id: { title: '所属公司' }, name: { title: '物品名称' } },
    filter: { stock_status: 1 },
    body: { expire_status: 0 },
  }),

  officeGoodsBuyCom: pickerOf(() => import('../../workBenchOawork/pages/officeGoodsBuy'), {
    title: '关联采购申请',
    search: {
      buy_title: { title: '采购主题' },
      creator: { title: '申请人', from: 'staff' },
      firm_id: { title: '所属公司' },
      buy_status: { title: '采购状态', value: unfinished },
      createtime: { title: '申请时间', kind: 'dateRange', range: ['start_time', 'end_time'] },
    },
    fields: {
      buy_status: { options: optionsOf({ [unfinished]: '未完成采购', 0: '待采购', 1: '部分采购' }) },
    },
    filter: { approve_status: 99 },
    offers: { buy_status: unfinished },
  }),

  /** The lines of a purchase request. The server sends all of them at once, not in pages. */
  officeGoodsBuyListCom: picker<PurchaseLine>({
    title: '从采购主题中选择',
    url: '/oawork/goods_buy/item',
    announces: true,
    card: {
      rows: [
        { 剩余: line => exact.difference(line.sum, line.yet_buy_num), 单价: 'price' },
        { 品牌: 'brand' },
      ],
    },
    flat: true,
    filter: ({ buyId }) => ({ buy_status: 1, id: buyId }),
    body: { page: undefined, page_size: undefined },
  }),
})

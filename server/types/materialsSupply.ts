import { amount, type Call, type Data, date, day, only, pick, select, sum } from '../define'
import { isDone, materialDocument, quantity, supplier, yesNo } from '../materialDocument'
import { type Stock, stockOf } from '../stock'

const steel = '北川钢材贸易有限公司'
const site = '临江新城三期安置房'

/** The quantity that came with a receipt and wasn't returned. */
const kept = (stock: Stock, id: unknown, material: unknown) =>
  stock.counted('put', 'id', id, material).minus(stock.counted('refund_goods', 'put_id', id, material))

const put = materialDocument('put', '入库单', {
  form: [
    supplier(),
    pick('buy_id', '采购单', 'material_buy'),
    pick('put_man', '入库人', 'admin_user', { required: true }),
    date('put_time', '入库日期', { required: true }),
    yesNo('is_out', '是否出库'),
    pick('receive_man', '领料人', 'admin_user'),
  ],
  money: '入库金额(元)',
  dated: '入库日期',
  search: ['supplier', select('clearing_status', '结算状态', ['未完成', '已完成'])],
  derived: {
    clearing_status: (put, call) =>
      isDone(put, ({ material_id }) => {
        const [stock, { id }] = [stockOf(call), put]
        return kept(stock, id, material_id).minus(stock.counted('clearing', 'put_id', id, material_id))
      }),
  },
  /** What was ordered and received: with the order, or in the whole project if the order lacks the material. */
  figures: ({ material_id }, { project_id, buy_id }, stock) => {
    const { buy_count, put_count } = stock.of(project_id, material_id)
    const ordered = stock.within('buy', buy_id, material_id)
    if (!ordered) return { buy_count, yet_put_count: put_count }
    return {
      buy_count: ordered.toNumber(),
      yet_put_count: stock.counted('put', 'buy_id', buy_id, material_id).toNumber(),
    }
  },
  offers: ({ material_id }, { id }, stock) => ({
    clearing_count: stock.counted('clearing', 'put_id', id, material_id).toNumber(),
  }),
  seeds: [
    {
      put_theme: '5-8层钢筋首批入库',
      project_id: site,
      supplier: steel,
      buy_id: '5-8层钢筋采购',
      put_man: '唐勇',
      put_time: day(-26),
      createtime: `${day(-26)} 16:20:00`,
      item: [['螺纹钢', 70, '3795.00']],
    },
    {
      put_theme: '5层混凝土入库',
      project_id: site,
      supplier: '鼎石混凝土有限公司',
      buy_id: '5-8层混凝土采购',
      put_man: '唐勇',
      put_time: day(-24),
      createtime: `${day(-24)} 18:05:00`,
      item: [['C30商品混凝土', 160, '462.00']],
    },
    {
      put_theme: '5-8层钢筋第二批入库',
      project_id: site,
      supplier: steel,
      buy_id: '5-8层钢筋采购',
      put_man: '唐勇',
      put_time: day(-1),
      createtime: `${day(-1)} 15:10:00`,
      approve_status: 1,
      item: [['螺纹钢', 50, '3795.00']],
    },
  ],
})

const refund = materialDocument('refund_goods', '退货单', {
  form: [
    pick('put_id', '入库单', 'material_put'),
    supplier(),
    pick('refund_goods_man', '退货人', 'admin_user', { required: true }),
    date('refund_goods_time', '退货日期', { required: true }),
  ],
  dated: '退货日期',
  figures: ({ material_id, refund_goods_count }, { project_id, put_id }, stock) => {
    const { stock_count, put_count } = stock.of(project_id, material_id)
    return {
      put_count: stock.within('put', put_id, material_id)?.toNumber() ?? put_count,
      before_stock_count: stock_count,
      later_stock_count: quantity(amount(stock_count).minus(amount(refund_goods_count))),
    }
  },
  caps: (material, { put_id }, stock) =>
    stock.within('put', put_id, material)
      ? [
          [
            '累计退货数量',
            stock.counted('refund_goods', 'put_id', put_id, material),
            '入库数量',
            stock.counted('put', 'id', put_id, material),
          ],
        ]
      : [],
  seeds: [
    {
      refund_goods_theme: '锈蚀螺纹钢退货',
      project_id: site,
      put_id: '5-8层钢筋首批入库',
      supplier: steel,
      refund_goods_man: '韩雪',
      refund_goods_time: day(-22),
      createtime: `${day(-22)} 10:30:00`,
      item: [['螺纹钢', 2.5]],
    },
    {
      refund_goods_theme: '弯曲螺纹钢退货',
      project_id: site,
      put_id: '5-8层钢筋首批入库',
      supplier: steel,
      refund_goods_man: '韩雪',
      refund_goods_time: day(-3),
      approve_status: 1,
      item: [['螺纹钢', 1.2]],
    },
  ],
})

const shownOfPayments = [
  'id',
  'title',
  'approve_status',
  'funds_type_name',
  'pay_status',
  'pay_money',
  'last_pay_time',
  'payer_unit_name',
  'createtime',
  'creator_name',
  'firm_name',
]
const paymentsOf = ({ id }: Data, call: Call) => call.all('project_pay', { source_bills_id: id })

const clearing = materialDocument('clearing', '材料结算', {
  form: [
    pick('put_id', '入库单', 'material_put', { required: true }),
    supplier(),
    pick('clearing_man', '结算人', 'admin_user', { required: true }),
    date('clearing_time', '结算日期', { required: true }),
  ],
  money: '结算金额(元)',
  dated: '结算日期',
  search: ['supplier', select('clearing_status', '结算状态', ['未结算', '未完成', '已完成'])],
  derived: {
    /** 0: nothing is paid, 1: a part, 2: everything. */
    clearing_status: (clearing, call) => {
      const paid = amount(sum(paymentsOf(clearing, call), 'paid_money'))
      return Number(paid.gt(0)) + Number(paid.gt(0) && paid.gte(amount(clearing.total_clearing_money)))
    },
    pay_list: (clearing, call) =>
      paymentsOf(clearing, call).map(pay => ({
        ...only(pay, shownOfPayments),
        operator_man_name: pay.creator_name,
      })),
  },
  figures: ({ material_id }, { put_id }, stock) => ({
    put_count: stock.counted('put', 'id', put_id, material_id).toNumber(),
    yet_clearing_count: stock.counted('clearing', 'put_id', put_id, material_id).toNumber(),
  }),
  caps: (material, { put_id }, stock) => [
    [
      '累计结算数量',
      stock.counted('clearing', 'put_id', put_id, material),
      '实际入库数量',
      kept(stock, put_id, material),
    ],
  ],
  seeds: [
    {
      clearing_theme: '首批钢材结算',
      project_id: site,
      put_id: '5-8层钢筋首批入库',
      supplier: steel,
      clearing_man: '李晓峰',
      clearing_time: day(-15),
      createtime: `${day(-15)} 10:50:00`,
      item: [['螺纹钢', 60, '3795.00', { put_price: '3795.00' }]],
    },
    {
      clearing_theme: '5层混凝土结算',
      project_id: site,
      put_id: '5层混凝土入库',
      supplier: '鼎石混凝土有限公司',
      clearing_man: '李晓峰',
      clearing_time: day(-2),
      approve_status: 1,
      item: [['C30商品混凝土', 160, '462.00', { put_price: '462.00' }]],
    },
  ],
})

export default [put, refund, clearing]

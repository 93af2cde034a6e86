import type { Decimal } from 'decimal.js'
import {
  amount,
  type Call,
  type Data,
  date,
  dateRange,
  day,
  defineType,
  files,
  fixed,
  ids,
  input,
  needApproved,
  needDate,
  number,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
} from '../define'

/** Quantities by the id of the goods. */
type Counts = ReadonlyMap<string, Decimal>
const none = amount(0)

function count(lines: readonly Data[], quantity: string): Counts {
  const counts = new Map<string, Decimal>()
  for (const { goods_id, [quantity]: entered } of lines)
    counts.set(String(goods_id), amount(entered).plus(counts.get(String(goods_id)) ?? 0))
  return counts
}

const received = (call: Call) =>
  call.cachedForCall('goods received', () =>
    count(
      call.all('office_goods_put', { approve_status: 99 }).flatMap(({ put_item }) => put_item),
      'put_sum',
    ),
  )
const requested = (call: Call, pull_status: 0 | 1) =>
  call.cachedForCall(`goods requested ${pull_status}`, () =>
    count(
      call
        .all('office_goods_pull', { pull_status, approve_status: 99 })
        .flatMap(({ pull_item }) => pull_item),
      'pull_sum',
    ),
  )
/** The quantities received for a purchase request. */
const bought = (call: Call, buy_id: unknown) =>
  count(
    call
      .all('office_goods_put', { source_bills_id: buy_id, approve_status: 99 })
      .flatMap(({ put_item }) => put_item),
    'put_sum',
  )

/** Lines only store the id of their goods and what was entered. The rest is read from the goods. */
const kept = (lines: readonly Data[], call: Call, fields: readonly string[]) =>
  lines.map(line => {
    const goods = call.find('office_goods_list', line.goods_id) ?? refuse('请选择物品库中的物品')
    const entered = [...fields, 'remark'].map(field => [field, line[field] ?? ''])
    return { id: line.id, goods_id: goods.id, ...Object.fromEntries(entered) }
  })
/** A line with the details of its goods. Forms expect the id of the goods as `id`. */
function named(line: Data, call: Call) {
  const { id, name, brand, manufacturer, unit } = call.find('office_goods_list', line.goods_id) ?? {}
  return { ...line, id, name, brand, manufacturer, unit }
}

const total = (line: Data, price: string, quantity: string) =>
  amount(line[price]).times(amount(line[quantity])).toFixed(2)

const goods = defineType({
  marking: 'office_goods_list',
  name: '物品',
  api: '/oawork/goods',
  form: [
    input('name', '物品名称', { required: true }),
    input('unit', '计量单位'),
    input('brand', '品牌/规格'),
    input('manufacturer', '制造商'),
    number('price', '单价(元)'),
    remark(),
    files(),
  ],
  further: [number('inqty_num', '本次入库量')],
  // Pages send this filter as they do for cars, but goods don't expire.
  filters: { expire_status: () => true },
  search: [
    'name',
    'brand',
    select('stock_status', '库存状态', { 1: '有库存', 2: '无库存' }),
    'firm_id',
    dateRange('use_time', '登记时间'),
  ],
  /** The stock when the goods were registered. */
  state: { initial_num: 0 },
  derived: {
    inqty_num: ({ id, initial_num }, call) =>
      amount(initial_num)
        .plus(received(call).get(String(id)) ?? none)
        .toNumber(),
    out_stock_num: ({ id }, call) => (requested(call, 1).get(String(id)) ?? none).toNumber(),
    stock_num: ({ inqty_num, out_stock_num }) => amount(inqty_num).minus(amount(out_stock_num)).toNumber(),
    stock_status: ({ stock_num }) => (stock_num > 0 ? 1 : 2),
  },
  beforeSave(values, _, before) {
    const { inqty_num } = values
    delete values.inqty_num
    if (!String(values.name ?? '').trim()) refuse('请输入物品名称')
    if (before) return
    values.initial_num = amount(inqty_num).toNumber()
  },
  seeds: [
    ['A4复印纸', '包', '得力 70g', '得力集团有限公司', '22.50', 60],
    ['中性笔', '支', '晨光 0.5mm', '上海晨光文具股份有限公司', '1.50', 200],
    ['档案盒', '个', '55mm', '得力集团有限公司', '6.80', 80],
    ['硒鼓', '支', 'CF388A', '天威打印耗材有限公司', '128.00', 4],
    ['安全帽(来访)', '顶', 'ABS 白色', '安泰劳保用品厂', '35.00', 0],
  ].map(([name, unit, brand, manufacturer, price, inqty_num]) => ({
    ...{ name, unit, brand, manufacturer, price, inqty_num },
    creator: '吴敏',
  })),
})

const buy = defineType({
  marking: 'office_goods_buy',
  name: '采购申请',
  api: '/oawork/goods_buy',
  approval: true,
  form: [
    input('buy_title', '采购主题', { required: true }),
    date('arrive_time', '期望到货时间', { required: true }),
    input('supplier', '供应商'),
    input('supplier_phone', '供应商电话'),
    fixed('buy_price', '预计采购费用(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  search: [
    'buy_title',
    select('buy_status', '采购状态', ['待采购', '部分采购', '已采购']),
    'creator',
    'firm_id',
    'approve_status',
    'createtime',
  ],
  lines: {
    buy_item: [pick('goods_id', '物品', 'office_goods_list'), number('price', '单价'), number('sum', '数量')],
  },
  derived: {
    /** Received quantities count for the lines from top to bottom. */
    buy_item({ id, buy_item }, call) {
      const open = new Map(bought(call, id))
      return buy_item.map((line: Data) => {
        const left = open.get(String(line.goods_id)) ?? none
        const ordered = amount(line.sum)
        const got = left.lt(ordered) ? left : ordered
        open.set(String(line.goods_id), left.minus(got))
        return {
          ...named(line, call),
          price_total: total(line, 'price', 'sum'),
          yet_buy_num: got.toNumber(),
        }
      })
    },
    buy_price: ({ buy_item }) => sum(buy_item, 'price_total'),
    buy_status: ({ buy_item }) =>
      buy_item.length && buy_item.every(isBought)
        ? 2
        : Number(buy_item.some(({ yet_buy_num }: Data) => yet_buy_num > 0)),
  },
  /** Pickers send 3 for everything that isn't bought completely. */
  filters: {
    buy_status: ({ buy_status }, wanted) => (wanted === '3' ? buy_status < 2 : wanted === String(buy_status)),
  },
  beforeSave(values, call) {
    values.buy_item = kept(values.buy_item, call, ['price', 'sum'])
  },
  reads: {
    item(call) {
      const { buy_item } = call.record('office_goods_buy', call.body.id)
      return call.page(
        buy_item.filter((line: Data) => !isBought(line)),
        { page_size: call.body.page_size ?? 1000 },
      )
    },
  },
  seeds: [
    {
      buy_title: '办公耗材采购',
      arrive_time: day(-20),
      supplier: '临江文仪办公用品商行',
      supplier_phone: '0512-60880021',
      createtime: `${day(-27)} 10:10:00`,
      buy_item: [
        { goods_id: 'A4复印纸', price: '21.80', sum: 100 },
        { goods_id: '硒鼓', price: '125.00', sum: 10 },
      ],
    },
    {
      buy_title: '项目部档案用品采购',
      arrive_time: day(6),
      supplier: '临江文仪办公用品商行',
      supplier_phone: '0512-60880021',
      createtime: `${day(-2)} 15:40:00`,
      approve_status: 1,
      buy_item: [{ goods_id: '档案盒', price: '6.50', sum: 120 }],
    },
  ],
})
const isBought = ({ sum, yet_buy_num }: Data) => amount(yet_buy_num).gte(amount(sum))

const pull = defineType({
  marking: 'office_goods_pull',
  name: '物品领用',
  api: '/oawork/goods_pull',
  approval: ['manager'],
  title: 'remark',
  form: [pick('pull_man', '申领人', 'admin_user', { required: true }), remark('remark', '领用事由'), files()],
  search: [
    'pull_man',
    select('pull_status', '领用状态', ['未领取', '已领取']),
    'firm_id',
    'approve_status',
    'createtime',
  ],
  lines: {
    pull_item: [pick('goods_id', '物品', 'office_goods_list'), number('pull_sum', '申领数量')],
  },
  refers: { deliver_man: 'admin_user' },
  state: { pull_status: 0, deliver_man: '', deliver_time: '' },
  derived: {
    pull_item: ({ pull_item }, call) =>
      pull_item.map((line: Data) => ({
        ...named(line, call),
        // A getter, because the stock itself is calculated from these lines.
        get stock_num() {
          return line.stock_num ?? call.find('office_goods_list', line.goods_id)?.stock_num
        },
      })),
  },
  beforeSave(values, call) {
    values.pull_item = kept(values.pull_item, call, ['pull_sum'])
  },
  kept: ({ pull_status }) => Boolean(pull_status) && '物品已领取，不能删除',
  /** Goods that are promised to others are still in stock, but not available. */
  limits({ pull_item }, call) {
    for (const [id, wanted] of count(pull_item, 'pull_sum')) {
      const { name, unit, stock_num } = call.record('office_goods_list', id)
      const promised = requested(call, 0).get(id) ?? none
      const free = amount(stock_num).minus(promised)
      if (wanted.lte(free)) continue
      const others = promised.isZero() ? '' : `，其中${promised}${unit}已批准给他人`
      refuse(`${name}库存不足：申领${wanted}${unit}，库存${stock_num}${unit}${others}`)
    }
  },
  actions: {
    deliver(call) {
      const { id, deliver_man, deliver_time } = call.body
      const request = call.record('office_goods_pull', id)
      needApproved(request, '登记出库')
      if (request.pull_status) refuse('该申请的物品已经领取')
      if (!call.find('admin_user', deliver_man)) refuse('请输入出库登记人')
      needDate('出库日期', deliver_time)
      // Store the lines with the stock at this moment.
      const { pull_item } = request
      call.change(request, { pull_status: 1, deliver_man, deliver_time, pull_item })
    },
  },
  seeds: [
    {
      remark: '第一项目部办公用品',
      pull_man: '高伟',
      createtime: `${day(-12)} 09:10:00`,
      pull_status: 1,
      deliver_man: '吴敏',
      deliver_time: day(-11),
      pull_item: [
        { goods_id: 'A4复印纸', pull_sum: 20 },
        { goods_id: '中性笔', pull_sum: 48 },
      ],
    },
    {
      remark: '财务部凭证装订',
      pull_man: '刘婷',
      createtime: `${day(-3)} 14:00:00`,
      pull_item: [{ goods_id: '档案盒', pull_sum: 30 }],
    },
    {
      remark: '打印机更换硒鼓',
      pull_man: '李晓峰',
      createtime: `${day(-1)} 11:25:00`,
      approve_status: 1,
      pull_item: [{ goods_id: '硒鼓', pull_sum: 1 }],
    },
  ],
})

const put = defineType({
  marking: 'office_goods_put',
  name: '登记入库',
  api: '/oawork/goods_put',
  approval: ['manager'],
  title: 'source_bills_title',
  form: [
    radio('source_bills_type', '入库来源', ['物品库', '采购申请'], { required: true, value: '0' }),
    pick('source_bills_id', '关联采购', 'office_goods_buy'),
    input('supplier', '供应商'),
    input('supplier_phone', '供应商电话'),
    date('put_time', '入库日期', { required: true }),
    fixed('put_money', '入库金额(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  search: ['source_bills_type', 'source_bills_id', 'creator', 'firm_id', 'approve_status', 'createtime'],
  names: { source_bills_id: 'source_bills_title' },
  lines: {
    put_item: [
      pick('goods_id', '物品', 'office_goods_list'),
      number('put_price', '单价'),
      number('put_sum', '本次采购量'),
    ],
  },
  derived: {
    put_item: ({ put_item }, call) =>
      put_item.map((line: Data) => ({
        ...named(line, call),
        put_total: total(line, 'put_price', 'put_sum'),
      })),
    put_money: ({ put_item }) => sum(put_item, 'put_total'),
  },
  kept: ({ put_item }) => put_item.some((line: Data) => Number(line.put_sum)) && '库存已变动，不能删除',
  beforeSave(values, call) {
    values.put_item = kept(values.put_item, call, ['put_price', 'put_sum'])
    // Forms also send fields that they have hidden.
    if (!Number(values.source_bills_type)) values.source_bills_id = ''
  },
  limits({ source_bills_type, source_bills_id }, call) {
    if (!Number(source_bills_type)) return
    if (!ids(source_bills_id).length) refuse('请先选择采购主题')
    const request = call.record('office_goods_buy', source_bills_id)
    if (request.approve_status !== 99) refuse('采购申请尚未审批通过')
  },
  seeds: [
    {
      source_bills_type: 1,
      source_bills_id: '办公耗材采购',
      supplier: '临江文仪办公用品商行',
      supplier_phone: '0512-60880021',
      put_time: day(-19),
      createtime: `${day(-19)} 16:00:00`,
      put_item: [
        { goods_id: 'A4复印纸', put_price: '21.80', put_sum: 100 },
        { goods_id: '硒鼓', put_price: '125.00', put_sum: 6 },
      ],
    },
    {
      source_bills_type: 0,
      supplier: '文汇办公用品经营部',
      supplier_phone: '13900030002',
      put_time: day(-1),
      approve_status: 1,
      put_item: [{ goods_id: '中性笔', put_price: '1.50', put_sum: 100 }],
    },
  ],
})

export default [goods, buy, pull, put]

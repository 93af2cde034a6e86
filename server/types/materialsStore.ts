import { amount, type Data, date, day, pick, refuse, select } from '../define'
import { materialDocument, quantity, yesNo } from '../materialDocument'
import { stockOf } from '../stock'

const site = '临江新城三期安置房'

const initial = materialDocument('initial', '库存期初', {
  form: [
    pick('initial_man', '入库人', 'admin_user', { required: true }),
    date('initial_time', '期初日期', { required: true }),
  ],
  money: '期初金额(元)',
  dated: '期初日期',
  search: ['initial_man'],
  seeds: [
    {
      initial_theme: '三期安置房库存期初',
      project_id: site,
      initial_man: '唐勇',
      initial_time: day(-58),
      createtime: `${day(-58)} 09:30:00`,
      item: [
        ['螺纹钢', 46, '3820.00'],
        ['建筑模板', 1200, '56.00'],
        ['木方', 3500, '12.80'],
        ['密目式安全立网', 260, '21.00'],
      ],
    },
    {
      initial_theme: '第二实验小学库存期初',
      project_id: '云溪区第二实验小学',
      creator: '梁晨',
      initial_man: '唐勇',
      initial_time: day(-50),
      createtime: `${day(-50)} 14:20:00`,
      item: [
        ['盘螺', 12.5, '3960.00'],
        ['普通硅酸盐水泥', 38, '430.00'],
      ],
    },
    {
      initial_theme: '防洪堤库存期初',
      project_id: '云溪河防洪堤加固',
      initial_man: '唐勇',
      initial_time: day(-3),
      approve_status: 0,
      item: [['碎石', 85, '96.00']],
    },
  ],
})

const out = materialDocument('out', '出库单', {
  form: [
    pick('put_id', '入库单', 'material_put'),
    pick('out_man', '出库人', 'admin_user', { required: true }),
    pick('receive_man', '领料人', 'admin_user', { required: true }),
    date('out_time', '出库日期', { required: true }),
  ],
  dated: '出库日期',
  figures: ({ material_id, out_count }, { project_id }, stock) => {
    const { stock_count } = stock.of(project_id, material_id)
    return {
      before_stock_count: stock_count,
      later_stock_count: quantity(amount(stock_count).minus(amount(out_count))),
    }
  },
  seeds: [
    {
      out_theme: '5层混凝土浇筑领料',
      project_id: site,
      put_id: '5层混凝土入库',
      out_man: '唐勇',
      receive_man: '罗军',
      out_time: day(-23),
      createtime: `${day(-23)} 07:40:00`,
      item: [['C30商品混凝土', 160]],
    },
    {
      out_theme: '5层梁板钢筋领料',
      project_id: site,
      put_id: '5-8层钢筋首批入库',
      out_man: '唐勇',
      receive_man: '罗军',
      out_time: day(-21),
      createtime: `${day(-21)} 08:15:00`,
      item: [['螺纹钢', 38]],
    },
    {
      out_theme: '6层梁板钢筋领料',
      project_id: site,
      out_man: '唐勇',
      receive_man: '罗军',
      out_time: day(-1),
      approve_status: 1,
      approvals: 1,
      item: [['螺纹钢', 32]],
    },
  ],
})

const refund = materialDocument('refund_stock', '退库单', {
  form: [
    pick('out_id', '出库单', 'material_out'),
    pick('refund_stock_man', '退库人', 'admin_user', { required: true }),
    date('refund_stock_time', '退库日期', { required: true }),
  ],
  dated: '退库日期',
  figures: ({ material_id, refund_stock_count }, { project_id, out_id }, stock) => {
    const { stock_count, out_count } = stock.of(project_id, material_id)
    return {
      out_count: stock.within('out', out_id, material_id)?.toNumber() ?? out_count,
      before_stock_count: stock_count,
      later_stock_count: quantity(amount(stock_count).plus(amount(refund_stock_count))),
    }
  },
  caps: (material, { project_id, out_id }, stock) => {
    const { refund_stock_count, out_count } = stock.of(project_id, material)
    const [returned, taken] = stock.within('out', out_id, material)
      ? [
          stock.counted('refund_stock', 'out_id', out_id, material),
          stock.counted('out', 'id', out_id, material),
        ]
      : [amount(refund_stock_count), amount(out_count)]
    return [['累计退库数量', returned, '出库数量', taken]]
  },
  seeds: [
    {
      refund_stock_theme: '5层余料退库',
      project_id: site,
      out_id: '5层梁板钢筋领料',
      refund_stock_man: '罗军',
      refund_stock_time: day(-17),
      createtime: `${day(-17)} 17:30:00`,
      item: [['螺纹钢', 1.2]],
    },
    {
      refund_stock_theme: '5层钢筋短料退库',
      project_id: site,
      out_id: '5层梁板钢筋领料',
      refund_stock_man: '罗军',
      refund_stock_time: day(-2),
      approve_status: 1,
      item: [['螺纹钢', 0.6]],
    },
  ],
})

const isCounted = ({ later_stock_count, check_count }: Data) =>
  [later_stock_count, check_count].some(count => !amount(count).isZero())
const countOf = (item: readonly Data[], result: (difference: number) => boolean) =>
  item.filter(({ check_count }) => result(Number(check_count))).length

const check = materialDocument('check', '材料盘点', {
  form: [date('check_time', '盘点日期', { required: true })],
  count: 'later_stock_count',
  dated: '盘点日期',
  search: [select('check_result', '盘点结果', { 1: '无误', 2: '盘盈', 3: '盘亏' })],
  derived: {
    check_prof: ({ item }) => countOf(item, difference => difference > 0),
    check_loss: ({ item }) => countOf(item, difference => difference < 0),
    check_flat: ({ item }) => countOf(item, difference => difference === 0),
    check_result: ({ check_prof, check_loss }) =>
      [check_prof && 2, check_loss && 3].filter(Boolean).join(',') || 1,
  },
  /** Counted lines keep the stock with which they were compared. Other lines show the current stock. */
  figures: (line, { project_id }, stock) =>
    isCounted(line) ? {} : { before_stock_count: stock.of(project_id, line.material_id).stock_count },
  beforeSave: (check, call) => {
    for (const line of check.item) {
      const { stock_count } = stockOf(call).of(check.project_id, line.material_id)
      if ((line.before_stock_count ?? '') === '') line.before_stock_count = stock_count
      const difference = amount(line.later_stock_count).minus(amount(line.before_stock_count))
      line.check_count = isCounted(line) ? quantity(difference) : 0
    }
  },
  seeds: [
    {
      check_theme: '模板木方季度盘点',
      project_id: site,
      check_time: day(-7),
      createtime: `${day(-7)} 16:00:00`,
      item: [
        ['建筑模板', 1188],
        ['木方', 3500],
      ],
    },
    {
      check_theme: '钢筋盘点',
      project_id: site,
      check_time: day(-1),
      approve_status: 1,
      item: [['螺纹钢', 76.5]],
    },
  ],
})

const allot = materialDocument('allot', '材料调拨', {
  projects: [
    pick('out_project_id', '调出项目', 'project_list', { required: true }),
    pick('put_project_id', '调入项目', 'project_list', { required: true }),
  ],
  form: [
    pick('brauch_id', '需用申请', 'material_brauch'),
    date('allot_time', '调拨日期', { required: true }),
    yesNo('is_out', '是否出库'),
    pick('out_man', '出库人', 'admin_user'),
    pick('receive_man', '领料人', 'admin_user'),
  ],
  money: '总金额(元)',
  dated: '调拨日期',
  limits: ({ out_project_id, put_project_id }) => {
    if (out_project_id && String(out_project_id) === String(put_project_id))
      refuse('调出项目和调入项目不能相同')
  },
  figures: ({ material_id, allot_count }, { out_project_id, brauch_id }, stock) => {
    const { stock_count } = stock.of(out_project_id, material_id)
    if (!stock.within('brauch', brauch_id, material_id))
      return { stock_count, before_brauch_count: '', later_brauch_count: '' }
    const open = stock.toBuy(brauch_id, material_id)
    return {
      stock_count,
      before_brauch_count: open.toNumber(),
      later_brauch_count: quantity(open.minus(amount(allot_count))),
    }
  },
  seeds: [
    {
      allot_theme: '木方调往第二实验小学',
      out_project_id: site,
      put_project_id: '云溪区第二实验小学',
      allot_time: day(-4),
      createtime: `${day(-4)} 11:10:00`,
      item: [['木方', 500, '12.80']],
    },
    {
      allot_theme: '模板调往防洪堤',
      out_project_id: site,
      put_project_id: '云溪河防洪堤加固',
      allot_time: day(-1),
      approve_status: 1,
      approvals: 1,
      item: [['建筑模板', 200, '56.00']],
    },
  ],
})

export default [initial, out, refund, check, allot]

import { type Data, date, day, ids, input, only, pick, refuse, select } from '../define'
import { isDone, lines, materialDocument, supplier, yesNo } from '../materialDocument'
import { stockOf, totals } from '../stock'

const steel = '北川钢材贸易有限公司'

const plan = materialDocument('plan', '材料计划', {
  form: [],
  money: '计划总金额(元)',
  reads: {
    'item/list': call =>
      lines(call, call.all('material_plan', { project_id: call.body.id || 0, approve_status: 99 })),
  },
  seeds: [
    {
      plan_theme: '三期安置房主体结构材料总计划',
      project_id: '临江新城三期安置房',
      createtime: `${day(-60)} 09:30:00`,
      item: [
        ['螺纹钢', 860, '3850.00'],
        ['盘螺', 240, '3980.00'],
        ['C30商品混凝土', 5200, '465.00'],
        ['C35抗渗混凝土', 780, '512.00'],
        ['建筑模板', 9600, '58.50'],
        ['直螺纹套筒', 18000, '2.60'],
      ],
    },
    {
      plan_theme: '第二实验小学主体施工材料计划',
      project_id: '云溪区第二实验小学',
      creator: '梁晨',
      createtime: `${day(-52)} 14:10:00`,
      item: [
        ['螺纹钢', 320, '3860.00'],
        ['C30商品混凝土', 1850, '468.00'],
        ['加气混凝土砌块', 640, '235.00'],
      ],
    },
    {
      plan_theme: '滨河路路基材料计划',
      project_id: '滨河路道路提升改造',
      creator: '欧阳振华',
      approve_status: 1,
      item: [
        ['中砂', 420, '118.00'],
        ['碎石', 960, '96.00'],
      ],
    },
  ],
})

const brauch = materialDocument('brauch', '需用申请', {
  form: [input('use_position', '使用部位'), date('use_time', '计划使用日期', { required: true })],
  search: [select('buy_status', '计划状态', ['未完成采购', '已完成采购'])],
  derived: {
    buy_status: (brauch, call) => isDone(brauch, line => stockOf(call).toBuy(brauch.id, line.material_id)),
  },
  figures: ({ material_id }, { project_id }, stock) => {
    const { total_plan, total_brauch, total_stock_count } = totals(stock.of(project_id, material_id))
    return { total_plan, history_brauch_count: total_brauch, total_stock_count }
  },
  // Transfers from another project need to know the stock there.
  offers: ({ material_id }, { id }, stock, { out_project_id }) => ({
    residue_buy_count: stock.toBuy(id, material_id).toNumber(),
    ...(out_project_id && { total_stock_count: stock.of(out_project_id, material_id).stock_count }),
  }),
  seeds: [
    {
      brauch_theme: '三期安置房5-8层钢筋混凝土需用申请',
      project_id: '临江新城三期安置房',
      use_position: '1#楼5-8层主体',
      use_time: day(-20),
      createtime: `${day(-36)} 09:30:00`,
      item: [
        ['螺纹钢', 120],
        ['C30商品混凝土', 640],
      ],
    },
    {
      brauch_theme: '第二实验小学砌体材料需用申请',
      project_id: '云溪区第二实验小学',
      creator: '梁晨',
      use_position: '教学楼一层填充墙',
      use_time: day(20),
      approve_status: 1,
      approvals: 1,
      item: [['加气混凝土砌块', 180]],
    },
  ],
})

const enquiry = materialDocument('enquiry', '采购询价', {
  form: [
    supplier('报价单位'),
    pick('brauch_id', '需用申请', 'material_brauch'),
    input('offerer', '报价人'),
    input('offerer_phone', '报价人电话'),
  ],
  money: '合计金额(元)',
  count: 'supply_count',
  search: ['supplier'],
  figures: ({ material_id }, { brauch_id }, stock) => ({
    residue_brauch_count: stock.within('brauch', brauch_id, material_id)
      ? stock.toBuy(brauch_id, material_id).toNumber()
      : '',
  }),
  reads: {
    /** The prices of several suppliers: a list for each, with the same material at the same index. */
    contrast: call => {
      const enquiries = ids(call.body.ids).map(id => call.record('material_enquiry', id))
      const materials = new Set(enquiries.flatMap(({ item }) => item.map((line: Data) => line.material_id)))
      const rows = [...materials].flatMap(material => {
        const quotes = enquiries.map(({ item, supplier_name }) =>
          item
            .filter(({ material_id }: Data) => material_id === material)
            .map((line: Data) => ({
              ...only(line, ['material_id', 'name', 'enquiry_price', 'unit']),
              supplier_name,
            })),
        )
        // A supplier can offer the same material at several prices.
        const most = Math.max(...quotes.map(({ length }) => length))
        return Array.from({ length: most }, (_, place) => quotes.map(offered => offered[place] ?? {}))
      })
      return enquiries.map((_, supplier) => rows.map(row => row[supplier]))
    },
  },
  seeds: [
    {
      enquiry_theme: '螺纹钢询价（北川）',
      project_id: '临江新城三期安置房',
      brauch_id: '三期安置房5-8层钢筋混凝土需用申请',
      supplier: steel,
      offerer: '邵明',
      offerer_phone: '13900030006',
      createtime: `${day(-34)} 10:20:00`,
      item: [
        ['螺纹钢', 120, '3795.00'],
        ['盘螺', 60, '3960.00'],
      ],
    },
    {
      enquiry_theme: '螺纹钢询价（望山）',
      project_id: '临江新城三期安置房',
      brauch_id: '三期安置房5-8层钢筋混凝土需用申请',
      supplier: '望山钢铁贸易有限公司',
      offerer: '祝建平',
      offerer_phone: '13900030003',
      createtime: `${day(-33)} 15:40:00`,
      item: [
        ['螺纹钢', 120, '3880.00'],
        ['直螺纹套筒', 6000, '2.45'],
      ],
    },
    {
      enquiry_theme: '加气砌块询价（鼎石）',
      project_id: '云溪区第二实验小学',
      supplier: '鼎石混凝土有限公司',
      offerer: '贾建军',
      offerer_phone: '13900030005',
      approve_status: 1,
      item: [['加气混凝土砌块', 180, '232.00']],
    },
  ],
})

const sources = ['', 'material_brauch', 'material_enquiry', 'procurement_contract']

const buy = materialDocument('buy', '采购单', {
  form: [
    supplier(),
    select('source_bills_type', '源单类型', ['不关联', '关联需用申请', '关联采购询价', '关联采购合同'], {
      value: '0',
    }),
    pick('source_bills_id', '关联源单', sources.slice(1)),
    select('invoice_type', '发票类型', { 1: '增值税专用发票', 2: '增值税普通发票' }, { value: '1' }),
    select('default_tax', '默认税率', {}, { value: '0' }),
    yesNo('is_put', '是否入库'),
    pick('buy_man', '采购人', 'admin_user'),
    date('buy_time', '采购日期', { required: true }),
  ],
  money: '采购金额(元)',
  search: ['supplier', select('put_status', '入库状态', ['未完成', '已完成'])],
  derived: {
    put_status: (buy, call) =>
      isDone(buy, ({ material_id }) => {
        const [stock, { id }] = [stockOf(call), buy]
        return stock
          .counted('buy', 'id', id, material_id)
          .minus(stock.counted('put', 'buy_id', id, material_id))
      }),
  },
  beforeSave: (buy, call) => {
    const kind = sources[Number(buy.source_bills_type)]
    if (!kind) buy.source_bills_id = ''
    else if (buy.source_bills_id && !call.find(kind, buy.source_bills_id)) refuse('请重新选择关联源单')
  },
  figures: ({ material_id }, { project_id }, stock) => {
    const { total_plan, total_buy } = totals(stock.of(project_id, material_id))
    return { total_plan, history_buy_count: total_buy }
  },
  offers: ({ material_id }, { id }, stock) => ({
    total_put: stock.counted('put', 'buy_id', id, material_id).toNumber(),
  }),
  seeds: [
    {
      buy_theme: '5-8层钢筋采购',
      project_id: '临江新城三期安置房',
      supplier: steel,
      source_bills_type: '2',
      source_bills_id: '螺纹钢询价（北川）',
      default_tax: '13',
      buy_man: '韩雪',
      buy_time: day(-31),
      createtime: `${day(-31)} 09:10:00`,
      item: [['螺纹钢', 120, '3795.00', { buy_tax: 13 }]],
    },
    {
      buy_theme: '5-8层混凝土采购',
      project_id: '临江新城三期安置房',
      supplier: '鼎石混凝土有限公司',
      source_bills_type: '3',
      source_bills_id: '商品混凝土采购合同',
      default_tax: '3',
      buy_man: '韩雪',
      buy_time: day(-30),
      createtime: `${day(-30)} 11:25:00`,
      item: [['C30商品混凝土', 640, '462.00', { buy_tax: 3 }]],
    },
    {
      buy_theme: '地下室防水卷材采购',
      project_id: '临江新城三期安置房',
      supplier: '安居防水材料经营部',
      buy_man: '韩雪',
      buy_time: day(-6),
      approve_status: -1,
      item: [['SBS改性沥青防水卷材', 2400, '28.50', { buy_tax: 13 }]],
    },
    {
      buy_theme: '5-8层盘螺采购',
      project_id: '临江新城三期安置房',
      supplier: steel,
      source_bills_type: '2',
      source_bills_id: '螺纹钢询价（北川）',
      default_tax: '13',
      buy_man: '韩雪',
      buy_time: day(-2),
      approve_status: 1,
      item: [['盘螺', 60, '3960.00', { buy_tax: 13 }]],
    },
  ],
})

export default [plan, brauch, enquiry, buy]

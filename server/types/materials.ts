import { type Call, type Data, defineCalls, defineType, input, pick, remark } from '../define'
import { stockOf, totals } from '../stock'

const library = [
  ['螺纹钢', '钢材', 'HRB400E Φ20', '吨', '北川'],
  ['盘螺', '钢材', 'HRB400E Φ8', '吨', '北川'],
  ['镀锌钢管', '钢材', 'DN50×3.5', '米', '北川'],
  ['普通硅酸盐水泥', '水泥', 'P·O 42.5', '吨', '鼎石'],
  ['C30商品混凝土', '商品混凝土', 'C30 坍落度180mm', '立方米', '鼎石'],
  ['C35抗渗混凝土', '商品混凝土', 'C35 P6', '立方米', '鼎石'],
  ['中砂', '砂石料', '细度模数2.3-3.0', '吨', ''],
  ['碎石', '砂石料', '5-25mm', '吨', ''],
  ['加气混凝土砌块', '主材', '600×200×200mm', '立方米', '鼎石'],
  ['建筑模板', '模板木方', '1830×915×15mm', '张', ''],
  ['木方', '模板木方', '40×90×3000mm', '根', ''],
  ['膨胀螺栓', '五金配件', 'M12×100', '套', ''],
  ['直螺纹套筒', '五金配件', 'Φ20', '个', ''],
  ['SBS改性沥青防水卷材', '防水材料', '3mm 聚酯胎Ⅱ型', '平方米', '安居'],
  ['聚氨酯防水涂料', '防水材料', '单组分 25kg/桶', '桶', '安居'],
  ['盘扣式脚手架立杆', '脚手架', 'Φ60×3.2×2000mm', '根', ''],
  ['密目式安全立网', '安全网', '1.8×6m 2000目', '片', ''],
].map(([name, type_id, spec, unit, brand], index) => ({
  name,
  number: `CL-${String(index + 1).padStart(4, '0')}`,
  type_id,
  spec,
  unit,
  brand,
}))

const told = [
  'total_plan',
  'total_brauch',
  'total_buy',
  'total_put',
  'total_stock_count',
  'later_stock_count',
  'buy_count',
  'put_count',
  'out_count',
]

const material = defineType({
  marking: 'basics_material',
  name: '物资',
  api: '/basics/material',
  readers: ['statement/material'],
  title: 'name',
  form: [
    pick('type_id', '物品类别', 'materials_type', { required: true }),
    input('number', '物品编号', { required: true }),
    input('name', '物品名称', { required: true }),
    input('unit', '单位', { required: true }),
    input('spec', '规格型号'),
    input('brand', '品牌'),
    input('extend', '其他属性'),
    remark(),
  ],
  search: ['name', 'type_id', 'number', 'spec', 'brand'],
  state: { status: 1 },
  filters: { project_id: () => true },
  /** The project's figures for a material. The picker shows them when materials are chosen for a project. */
  derived: {
    ...Object.fromEntries(
      told.map(name => [
        name,
        ({ id }: Data, call: Call) => {
          const held = stockOf(call).of(call.body.project_id, id)
          const figures: Data = { ...held, ...totals(held) }
          return figures[name]
        },
      ]),
    ),
    // Only lines of a requisition have this figure.
    residue_buy_count: () => '',
  },
  seeds: library,
})

/** The stock is open to users of all these pages, as they need it to fill in their documents. */
const pages = ['stock', 'brauch', 'buy', 'put', 'out', 'refundStock', 'refundGoods', 'check', 'allot']
const rights = pages.map(page => `sceneMan/material/${page}`)

const stock = defineCalls({
  '/project/material/stock': [
    rights,
    call => {
      const { brauch_id, ...request } = call.body
      const known = stockOf(call)
      const rows = [...known.holdings.values()].flatMap(held => {
        const material = call.find('basics_material', held.material_id)
        const { project_name, firm_id } = call.find('project_list', held.project_id) ?? {}
        if (!material) return []
        const { name, number, type_id, type_name, brand, spec, unit } = material
        return {
          ...{ ...held, project_name, firm_id, name, number, type_id, type_name, brand, spec, unit },
          material_detail: name,
          exist_stock: held.stock_count > 0 ? 2 : 1,
          residue_buy_count: known.within('brauch', brauch_id, held.material_id)
            ? known.toBuy(brauch_id, held.material_id).toNumber()
            : '',
        }
      })
      const references = [{ field: 'firm_id', to: 'firm', name: 'firm_name' }]
      return call.page(rows, { sort: 'asc', ...request }, { references })
    },
  ],
})

export default [material, stock]

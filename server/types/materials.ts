import { amount, type Call, type Data, defineCalls, defineType, input, pick, remark } from '../define'

/** What a project has of a material. */
interface Entry extends Data {
  id: string
  project_id: number
  material_id: number
}

/**
 * The quantities that the documents of a project count: the name of each, whether it adds to the stock, the kind of
 * document, and the field that names the project.
 */
const counted: readonly [name: string, stock: -1 | 0 | 1, kind: string, project?: string][] = [
  ['plan_count', 0, 'plan'],
  ['brauch_count', 0, 'brauch'],
  ['buy_count', 0, 'buy'],
  ['put_count', 1, 'put'],
  ['out_count', -1, 'out'],
  ['refund_stock_count', 1, 'refund_stock'],
  ['refund_goods_count', -1, 'refund_goods'],
  ['clearing_count', 0, 'clearing'],
  ['check_count', 1, 'check'],
  ['allot_out_count', -1, 'allot', 'out_project_id'],
  ['allot_put_count', 1, 'allot', 'put_project_id'],
  ['initial_count', 1, 'initial'],
]
const nothing = { stock_count: 0, ...Object.fromEntries(counted.map(([name]) => [name, 0])) }

/** The materials of all projects, counted from the lines of what was approved. */
const ledger = (call: Call): ReadonlyMap<string, Entry> =>
  call.once('ledger of materials', () => {
    const entries = new Map<string, Entry>()
    for (const [name, stock, kind, project = 'project_id'] of counted)
      for (const { item, [project]: project_id } of call.all(`material_${kind}`, { approve_status: 99 }))
        for (const { material_id, [`${kind}_count`]: count } of item) {
          const id = `${project_id}-${material_id}`
          const entry: Entry = entries.get(id) ?? { ...nothing, id, project_id, material_id }
          entry[name] = amount(count).plus(entry[name]).toNumber()
          entry.stock_count = amount(count).times(stock).plus(entry.stock_count).toNumber()
          entries.set(id, entry)
        }
    return entries
  })

/** What lines are told of a material: how much of it the project has planned, requested, bought and in stock. */
export function figures(call: Call, project_id: unknown, material_id: unknown) {
  const { plan_count, brauch_count, buy_count, put_count, stock_count }: Data =
    ledger(call).get(`${project_id}-${material_id}`) ?? nothing
  return {
    total_plan: plan_count,
    total_brauch: brauch_count,
    total_buy: buy_count,
    total_put: put_count,
    total_stock_count: stock_count,
  }
}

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

/** A line about a material of the library, as a seed writes it. */
export function libraryLine(material: string, values: Data): Data {
  const { type_id: type_name, ...known } = library.find(({ name }) => name === material) ?? {}
  return { ...known, type_name, material_id: material, remark: '', ...values }
}

const material = defineType({
  marking: 'basics_material',
  name: '物资',
  api: '/basics/material',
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
  /** Who chooses materials for a project sees what it has of each. */
  derived: Object.fromEntries(
    (['total_plan', 'total_brauch', 'total_buy', 'total_put', 'total_stock_count'] as const).map(name => [
      name,
      ({ id }, call) => figures(call, call.body.project_id, id)[name],
    ]),
  ),
  seeds: library,
})

const stock = defineCalls({
  '/project/material/stock': [
    'sceneMan/material/stock',
    call => {
      const { brauch_id, ...request } = call.body
      const wanted = call.find('material_brauch', brauch_id)?.item
      const rows = [...ledger(call).values()].flatMap(entry => {
        const material = call.find('basics_material', entry.material_id)
        const { project_name, firm_id } = call.find('project_list', entry.project_id) ?? {}
        if (!material || wanted?.every((line: Data) => line.material_id !== entry.material_id)) return []
        const { name, number, type_id, type_name, brand, spec, unit } = material
        return {
          ...{ ...entry, project_name, firm_id, name, number, type_id, type_name, brand, spec, unit },
          material_detail: name,
          exist_stock: entry.stock_count > 0 ? 2 : 1,
        }
      })
      return call.page(rows, { sort: 'asc', ...request })
    },
  ],
})

export default [material, stock]

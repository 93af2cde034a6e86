import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  type Field,
  files,
  fixed,
  input,
  pick,
  type RecordType,
  remark,
  select,
  sum,
} from '../define'
import { figures, libraryLine } from './materials'

interface Document extends Partial<RecordType> {
  /** Its fields between the project and the remark. */
  form: readonly Field[]
}

/**
 * A document about the materials of a project: a plan, a requisition, a receipt … Those that follow it take over its
 * lines.
 */
export function materialDocument(kind: string, name: string, { form, derived, reads, ...more }: Document) {
  const marking = `material_${kind}`
  return defineType({
    marking,
    name,
    api: `/project/material/${kind}`,
    approval: true,
    form: [
      input(`${kind}_theme`, '主题', { required: true }),
      pick('project_id', '项目名称', 'project_list', { required: true }),
      ...form,
      remark(),
      files(),
    ],
    lines: { item: [pick('material_id', '材料', 'basics_material')] },
    derived: {
      material_detail: ({ item }) => item.map((line: Data) => line.name).join('、'),
      ...derived,
    },
    reads: { 'item/list': call => lines(call, [call.record(marking, call.body.id)]), ...reads },
    ...more,
  })
}

/** The lines of documents to choose from, each with what the project has of its material. */
function lines(call: Call, documents: readonly Data[]) {
  const { id, ...request } = call.body
  const rows = documents.flatMap(({ project_id, item }) =>
    item.map((line: Data) => ({
      ...figures(call, project_id, line.material_id),
      type_id: call.find('basics_material', line.material_id)?.type_id,
      ...line,
    })),
  )
  return call.page(rows, request)
}

const planned = (material: string, plan_count: number, plan_price: string) =>
  libraryLine(material, { plan_count, plan_price, plan_money: (plan_count * Number(plan_price)).toFixed(2) })

const plan = materialDocument('plan', '材料计划', {
  form: [fixed('total_plan_money', '计划总金额(元)', { value: '0.00' })],
  derived: { total_plan_money: ({ item }) => sum(item, 'plan_money') },
  reads: {
    'item/list': call =>
      lines(call, call.all('material_plan', { project_id: call.body.id || 0, approve_status: 99 })),
  },
  seeds: [
    {
      plan_theme: '三期安置房主体结构材料总计划',
      project_id: '临江新城三期安置房',
      item: [
        planned('螺纹钢', 860, '3850.00'),
        planned('盘螺', 240, '3980.00'),
        planned('C30商品混凝土', 5200, '465.00'),
        planned('C35抗渗混凝土', 780, '512.00'),
        planned('建筑模板', 9600, '58.50'),
        planned('直螺纹套筒', 18000, '2.60'),
      ],
    },
    {
      plan_theme: '第二实验小学基础施工材料计划',
      project_id: '云溪区第二实验小学',
      creator: '梁晨',
      item: [
        planned('螺纹钢', 320, '3860.00'),
        planned('C30商品混凝土', 1850, '468.00'),
        planned('加气混凝土砌块', 640, '235.00'),
      ],
    },
    {
      plan_theme: '滨河路雨水管网材料计划',
      project_id: '滨河路道路提升改造',
      creator: '欧阳振华',
      approve_status: 1,
      item: [planned('中砂', 420, '118.00'), planned('碎石', 960, '96.00')],
    },
  ],
})

const requested = (material: string, brauch_count: number, total_plan: number) =>
  libraryLine(material, { brauch_count, total_plan, history_brauch_count: 0, total_stock_count: 0 })

const buyStatus = ['未完成采购', '已完成采购']
const brauch = materialDocument('brauch', '需用申请', {
  form: [input('use_position', '使用部位'), date('use_time', '计划使用日期', { required: true })],
  search: [
    'brauch_theme',
    'project_id',
    select('buy_status', '计划状态', buyStatus),
    'firm_id',
    'approve_status',
    'createtime',
  ],
  state: { buy_status: 0 },
  seeds: [
    {
      brauch_theme: '三期安置房5-8层钢筋混凝土需用申请',
      project_id: '临江新城三期安置房',
      use_position: '1#楼5-8层主体',
      use_time: day(12),
      item: [requested('螺纹钢', 120, 860), requested('C30商品混凝土', 640, 5200)],
    },
    {
      brauch_theme: '第二实验小学砌体材料需用申请',
      project_id: '云溪区第二实验小学',
      creator: '梁晨',
      use_position: '教学楼一层填充墙',
      use_time: day(20),
      approve_status: 1,
      approvals: 1,
      item: [requested('加气混凝土砌块', 180, 640)],
    },
  ],
})

const opening = (material: string, initial_count: number, initial_price: string) =>
  libraryLine(material, {
    initial_count,
    initial_price,
    initial_money: (initial_count * Number(initial_price)).toFixed(2),
  })

const initial = materialDocument('initial', '库存期初', {
  form: [
    pick('initial_man', '入库人', 'admin_user', { required: true }),
    date('initial_time', '期初日期', { required: true }),
    fixed('total_initial_money', '期初金额(元)', { value: '0.00' }),
  ],
  search: ['initial_theme', 'project_id', 'initial_man', 'firm_id', 'approve_status', 'time'],
  derived: { total_initial_money: ({ item }) => sum(item, 'initial_money') },
  range: 'initial_time',
  seeds: [
    {
      initial_theme: '三期安置房库存期初',
      project_id: '临江新城三期安置房',
      initial_man: '唐勇',
      initial_time: day(-40),
      item: [
        opening('螺纹钢', 46, '3820.00'),
        opening('建筑模板', 1200, '56.00'),
        opening('木方', 3500, '12.80'),
        opening('密目式安全立网', 260, '21.00'),
      ],
    },
    {
      initial_theme: '第二实验小学库存期初',
      project_id: '云溪区第二实验小学',
      creator: '梁晨',
      initial_man: '唐勇',
      initial_time: day(-30),
      item: [opening('盘螺', 12.5, '3960.00'), opening('普通硅酸盐水泥', 38, '430.00')],
    },
  ],
})

export default [plan, brauch, initial]

import { definePickers, picker, pickerOf } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { materialClearingStatusOptions, optionsOf } from '@/utils/labels'
import { approvedOfProject } from '../bills'
import { type Demand, demandRows, type Material, materialRows, materialTitle } from '../materials'

interface Stock extends Material {
  stock_count: Amount
}

interface Document extends Filed {
  project_id: Id
  project_name: string
  material_detail: string
}
interface Bought extends Document {
  supplier: Id
  supplier_name: string
}
interface Enquiry extends Bought {
  enquiry_theme: string
  offerer: string
  offerer_phone: string
  total_enquiry_money: Amount
  buy_status: number
}
interface Buy extends Bought {
  buy_theme: string
  total_buy_money: Amount
  buy_time: string
  buy_man_name: string
  buy_status: number
  put_status: number
}
interface Put extends Bought {
  put_theme: string
  put_man_name: string
  put_time: string
  clearing_status: number
}
interface Out extends Document {
  out_theme: string
  out_man_name: string
  out_time: string
  receive_man_name: string
}
interface Clearing extends Bought {
  clearing_theme: string
  total_clearing_money: Amount
  clearing_status: number
  clearing_man_name: string
  clearing_time: string
}

const buyStatus = { options: optionsOf(['未完成采购', '已完成采购']) }
const doneStatus = { options: optionsOf(['未完成', '已完成']) }
const ofProject = ({ project_id }: Readonly<Record<string, string>>) => ({ project_id })

export default definePickers({
  index: picker<Material & Demand>({
    title: '基础库选择',
    event: 'choose-material',
    url: '/basics/material/list',
    shown: 'name',
    several: true,
    card: ({ chooseType = '0' }) => ({
      title: materialTitle,
      rows: chooseType === '0' ? [...materialRows, ...demandRows] : materialRows,
    }),
    fields: { type_id: { from: 'materials_type' } },
    search: 'basics_material',
    flat: true,
    filter: ({ project_id }) => ({ status: 1, project_id }),
  }),

  project: picker<Stock>({
    title: '项目材料库选择',
    event: 'choose-material-project',
    url: '/project/material/stock',
    shown: 'name',
    several: true,
    card: { title: materialTitle, rows: [...materialRows, { 库存数量: 'stock_count' }] },
    flat: true,
    filter: ({ project_id, brauch_id }) => ({ project_id, brauch_id, exist_stock: 2 }),
  }),

  brauch: pickerOf(() => import('../../workBenchOnSite/pages/material/brauch'), {
    title: '需用申请选择',
    event: 'choose-material-brauch',
    shown: 'brauch_theme',
    preset: ofProject,
    filter: { approve_status: 99 },
  }),

  enquiry: picker<Enquiry>({
    title: '采购询价选择',
    event: 'choose-material-enquiry',
    url: '/project/material/enquiry/list',
    shown: 'enquiry_theme',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 材料明细: 'material_detail' },
        { 报价单位: 'supplier_name' },
        { 报价人: 'offerer', 报价人电话: 'offerer_phone' },
        { '合计金额（元）': 'total_enquiry_money' },
        { 申请日期: 'createtime', 申请人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { buy_status: buyStatus, supplier: { from: 'supplier' } },
    search: 'material_enquiry',
    ...approvedOfProject,
  }),

  /** Orders of every state of approval. */
  buy: picker<Buy>({
    title: '采购单选择',
    event: 'choose-material-buy',
    url: '/project/material/buy/list',
    shown: 'buy_theme',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 材料明细: 'material_detail' },
        { 供应商: 'supplier_name' },
        { '采购金额（元）': 'total_buy_money', 采购日期: 'buy_time' },
        { 采购人: 'buy_man_name', 入库状态: 'put_status' },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { buy_status: buyStatus, put_status: doneStatus, supplier: { from: 'supplier' } },
    search: 'material_buy',
    preset: ofProject,
  }),

  put: picker<Put>({
    title: '入库单选择',
    event: 'choose-material-put',
    url: '/project/material/put/list',
    shown: 'put_theme',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 材料明细: 'material_detail' },
        { 供应商: 'supplier_name' },
        { 入库人: 'put_man_name', 入库日期: 'put_time' },
        { 结算状态: 'clearing_status' },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { clearing_status: doneStatus, supplier: { from: 'supplier' } },
    search: 'material_put',
    without: ['approve_status'],
    preset: ofProject,
    filter: { approve_status: 99 },
  }),

  out: picker<Out>({
    title: '出库单选择',
    event: 'choose-material-out',
    url: '/project/material/out/list',
    shown: 'out_theme',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 材料明细: 'material_detail' },
        { 出库人: 'out_man_name', 出库日期: 'out_time' },
        { 领料人: 'receive_man_name' },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    search: 'material_out',
    without: ['approve_status'],
    preset: ofProject,
    filter: { approve_status: 99 },
  }),

  clearing: picker<Clearing>({
    title: '材料结算单选择',
    event: 'choose-material-clearing',
    url: '/project/material/clearing/list',
    shown: 'clearing_theme',
    card: {
      rows: [
        { 材料明细: 'material_detail' },
        { 供应商: 'supplier_name' },
        { '结算金额（元）': 'total_clearing_money', 结算状态: 'clearing_status' },
        { 结算人: 'clearing_man_name', 结算日期: 'clearing_time' },
        { 登记日期: 'createtime', 登记人: 'creator_name' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { clearing_status: { options: materialClearingStatusOptions }, supplier: { from: 'supplier' } },
    search: 'material_clearing',
    ...approvedOfProject,
  }),
})

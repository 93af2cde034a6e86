import { listTaxRates } from '@/api'
import type { Choice } from '@/forms/types'
import type { Amount, Id } from '@/records/record'
import { invoiceTypeLabels, optionsOf, yesNoLabels } from '@/utils/labels'
import { ofProject } from '../../../projectFields'
import { defineMaterials, linesOf, type MaterialLine, type OfProject } from '../../material'

interface Line extends MaterialLine {
  total_plan: Amount
  history_buy_count: Amount
  buy_count: Amount
  buy_price: Amount
  buy_tax: Amount
  buy_money: Amount
}
interface Order extends OfProject<Line> {
  supplier: Id
  supplier_name: string
  source_bills_type: Id
  source_bills_id: Id
  invoice_type: Id
  default_tax: string
  is_put: Id
  buy_man: Id
  buy_time: string
  total_buy_money: Amount
  put_status: number
}

const sources = [undefined, 'material_brauch', 'material_enquiry', 'procurement_contract'] as const
const sourceOf = ({ source_bills_type }: Order) => sources[Number(source_bills_type)]

async function taxRates() {
  const { list } = await listTaxRates({ page: 1, page_size: 10000, status: 1 })
  return list.map(({ name }: { name: string }) => ({ text: name, label: name, value: name }))
}
/** The tax rates for lines, which store the number at the start of the name: 13 for "13%". */
async function percentages() {
  const rates = await taxRates()
  return rates.flatMap((rate: Choice) => {
    const value = Number.parseFloat(String(rate.value))
    return Number.isNaN(value) ? [] : { ...rate, value }
  })
}

export default defineMaterials<Order>({
  kind: 'buy',
  name: '采购单',
  fields: {
    source_bills_type: {
      options: optionsOf(['不关联', '关联需用申请', '关联采购询价', '关联采购合同']),
      value: 0,
      clears: ['source_bills_id'],
    },
    source_bills_id: {
      from: sourceOf,
      needs: ofProject.needs,
      // The picker of contracts expects the project as `project`.
      query: ({ project_id }) => ({ project_id, project: project_id }),
    },
    invoice_type: { options: optionsOf(invoiceTypeLabels), value: 1 },
    default_tax: { kind: 'select', options: taxRates, value: 0 },
    is_put: { options: optionsOf(yesNoLabels), value: 0 },
    put_status: { options: optionsOf(['未完成', '已完成']) },
  },
  rules: order => ({ source_bills_id: sourceOf(order) ? undefined : 'fixed' }),
  rows: [
    { 项目名称: 'project_id' },
    { 材料明细: 'material_detail' },
    { 供应商: 'supplier' },
    { '采购金额（元）': 'total_buy_money', 采购日期: 'buy_time' },
    { 采购人: 'buy_man', 入库状态: 'put_status' },
  ],
  lines: {
    add: [
      { ...linesOf('需用申请', 'material_brauch_item', 'source_bills_id'), when: isFrom('material_brauch') },
      {
        ...linesOf('采购询价', 'material_enquiry_item', 'source_bills_id'),
        when: isFrom('material_enquiry'),
      },
      {
        text: '基础库',
        from: 'material',
        when: order => !isFrom('material_brauch')(order) && !isFrom('material_enquiry')(order),
      },
    ],
    figures: picked => ({ total_plan: picked.total_plan || 0, history_buy_count: picked.total_buy || 0 }),
    enter: { 采购数量: 'buy_count', '采购单价(元)': 'buy_price' },
    fields: { buy_tax: { title: '税率(%)', kind: 'select', required: true, options: percentages } },
    columns: {
      '采购单价(元)': 'buy_price',
      采购数量: 'buy_count',
      '税率(%)': 'buy_tax',
      '总金额(元)': 'buy_money',
    },
    popup: {
      总计划数量: 'total_plan',
      历史累计采购数量: 'history_buy_count',
      '本次单价(元)': 'buy_price',
      本次采购数量: 'buy_count',
      税率: 'buy_tax',
      '总金额(元)': 'buy_money',
    },
    more: { 历史采购量: 'history_buy_count' },
    shown: {
      columns: {
        材料名称: 'name',
        本次采购数量: 'buy_count',
        本次采购单价: 'buy_price',
        '税率(%)': 'buy_tax',
        '总金额（元）': 'buy_money',
        备注: 'remark',
      },
    },
  },
})

function isFrom(source: ReturnType<typeof sourceOf>) {
  return (order: Order) => sourceOf(order) === source
}

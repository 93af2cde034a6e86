import {
  amount,
  copied,
  date,
  dateRange,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  needDate,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  sum,
} from '../define'
import { needContract } from '../ledger'
import { invoiceFields } from './openInvoices'

const [housing, school, road, dike] = [
  '临江新城三期安置房',
  '云溪区第二实验小学',
  '滨河路道路提升改造',
  '云溪河防洪堤加固',
]

const ofContract = fieldsOf('procurement_contract', 'contract_id')
const figures = copied({
  contract_money: ofContract('contract_money'),
  open_invoice_money: ofContract('open_invoice_money'),
})
/** Invoices that suppliers have issued to the company. */
export default defineType({
  marking: 'receive_invoice',
  name: '收票',
  api: '/finance/receive_invoice',
  approval: true,
  title: 'title',
  form: [
    ofProject,
    pick('contract_id', '采购合同', 'procurement_contract', { required: true }),
    pick('invoice_unit', '开票单位', partner, { required: true }),
    radio('invoice_type', '发票类型', { 1: '增值税专用发票', 2: '增值税普通发票' }, { value: '1' }),
    fixed('invoice_money', '收票金额(元)', { value: '0.00' }),
    fixed('invoice_tax_money', '收票税额(元)', { value: '0.00' }),
    date('invoice_time', '收票日期', { required: true }),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    'contract_id',
    'invoice_unit',
    'invoice_type',
    'firm_id',
    'approve_status',
    dateRange('time', '收票日期'),
  ],
  range: 'invoice_time',
  lines: { invoice_item: [...invoiceFields, date('make_time', '开票日期')] },
  ...figures,
  derived: {
    ...figures.derived,
    not_invoiced_money: ({ contract_money, open_invoice_money }) =>
      amount(contract_money).minus(amount(open_invoice_money)).toFixed(2),
    invoice_money: ({ invoice_item }) => sum(invoice_item, 'total_money'),
    invoice_tax_money: ({ invoice_item }) => sum(invoice_item, 'tax_money'),
    title: invoice => `${invoice.invoice_unit_name}_${invoice.invoice_money}`,
    // Lists with both kinds of invoices use this name for the other party.
    invoice_title: invoice => invoice.invoice_unit,
    invoice_title_name: invoice => invoice.invoice_unit_name,
  },
  beforeSave: (values, call) => {
    needContract(call, 'procurement_contract', values)
  },
  limits: ({ contract_id, invoice_time, invoice_money }, call) => {
    needDate('收票日期', invoice_time)
    const contract = call.find('procurement_contract', contract_id)
    if (!contract) return
    const open = amount(contract.contract_money).minus(amount(contract.open_invoice_money))
    if (amount(invoice_money).gt(open)) refuse('收票金额不能大于未开票金额')
  },
  seeds: [
    [housing, '商品混凝土采购合同', '鼎石混凝土有限公司', 13, 3780000, 158],
    [housing, '桩基工程分包合同', '磐石基础工程有限公司', 9, 8640000, 140],
    [road, '雨水管网分包合同', '畅流管道工程有限公司', 9, 3400000, 128],
    [housing, '安置房主体劳务分包合同', '众匠建筑劳务有限公司', 3, 6200000, 98],
    [housing, '钢材采购合同', '北川钢材贸易有限公司', 13, 6150000, 93],
    [school, '小学主体钢材采购合同', '望山钢铁贸易有限公司', 13, 4350000, 68],
    [housing, '钢材采购合同', '北川钢材贸易有限公司', 13, 4000000, 60],
    [dike, '护坡混凝土采购合同', '鼎石混凝土有限公司', 13, 1680000, 56],
    [housing, '安置房主体劳务分包合同', '众匠建筑劳务有限公司', 3, 5800000, 43],
    [school, '塔吊租赁合同', '力合机械租赁有限公司', 13, 192000, 38],
    [school, '小学主体钢材采购合同', '望山钢铁贸易有限公司', 13, 2450000, 2],
  ].map(([project_id, contract_id, invoice_unit, tax_rate, total_money, days], index) => {
    const total = amount(total_money)
    const tax = total.times(amount(tax_rate)).div(amount(tax_rate).plus(100)).toDecimalPlaces(2)
    const invoice = {
      invoice_number: `2631700${index + 10}`,
      total_money: total.toFixed(2),
      tax_rate: String(tax_rate),
      tax_money: tax.toFixed(2),
      money: total.minus(tax).toFixed(2),
      make_time: day(-Number(days) - 2),
      remark: '',
    }
    return {
      ...{ project_id, contract_id, invoice_unit },
      invoice_type: contract_id === '塔吊租赁合同' ? 2 : 1,
      invoice_item: [invoice],
      invoice_time: day(-Number(days)),
      approve_status: days === 2 ? 1 : 99,
      creator: '赵丽娟',
      createtime: `${day(-Number(days))} 10:40:00`,
    }
  }),
})

import {
  amount,
  date,
  dateRange,
  day,
  defineType,
  files,
  fixed,
  money,
  needSameProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  sum,
} from '../define'
import { needTotals } from './openInvoices'

/** An invoice at 13 %. */
const invoice = (invoice_number: string, total_money: string, tax_money: string, make_time: string) => ({
  invoice_number,
  total_money,
  tax_rate: '13',
  tax_money,
  money: amount(total_money).minus(amount(tax_money)).toFixed(2),
  make_time,
  remark: '',
})

/** Invoices that suppliers have issued to the company. */
export default defineType({
  marking: 'receive_invoice',
  name: '收票',
  api: '/finance/receive_invoice',
  approval: true,
  title: 'title',
  form: [
    pick('project_id', '项目名称', 'project_list', { required: true }),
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
  lines: {
    invoice_item: [
      money('total_money', '价税合计'),
      money('tax_money', '税额'),
      money('money', '不含税金额'),
    ],
  },
  derived: {
    invoice_money: ({ invoice_item }) => sum(invoice_item, 'total_money'),
    invoice_tax_money: ({ invoice_item }) => sum(invoice_item, 'tax_money'),
    title: invoice => `${invoice.invoice_unit_name}_${invoice.invoice_money}`,
    // Lists of both kinds of invoices are searched by the other party.
    invoice_title: invoice => invoice.invoice_unit,
    invoice_title_name: invoice => invoice.invoice_unit_name,
  },
  beforeSave: (values, call) => {
    needSameProject('采购合同', call.find('procurement_contract', values.contract_id), values)
  },
  limits: ({ contract_id, invoice_money, invoice_item }, call) => {
    needTotals(invoice_item)
    const contract = call.find('procurement_contract', contract_id)
    if (!contract) return
    const open = amount(contract.contract_money).minus(amount(contract.open_invoice_money))
    if (amount(invoice_money).gt(open)) refuse('收票金额不能大于未开票金额')
  },
  seeds: [
    {
      project_id: '临江新城三期安置房',
      contract_id: '商品混凝土采购合同',
      invoice_unit: '鼎石混凝土有限公司',
      contract_money: '12600000.00',
      invoice_item: [
        invoice('26317004', '1890000.00', '217433.63', day(-151)),
        invoice('26317005', '1890000.00', '217433.63', day(-149)),
      ],
      invoice_time: day(-148),
    },
    {
      project_id: '临江新城三期安置房',
      contract_id: '钢材采购合同',
      invoice_unit: '北川钢材贸易有限公司',
      contract_money: '18900000.00',
      invoice_item: [invoice('26440918', '4000000.00', '460176.99', day(-63))],
      invoice_time: day(-60),
    },
    {
      project_id: '云溪区第二实验小学',
      contract_id: '塔吊租赁合同',
      invoice_unit: '力合机械租赁有限公司',
      invoice_type: 2,
      contract_money: '960000.00',
      invoice_item: [invoice('26452207', '192000.00', '22088.50', day(-40))],
      invoice_time: day(-38),
    },
  ].map(received => ({
    invoice_type: 1,
    open_invoice_money: '0.00',
    creator: '赵丽娟',
    createtime: `${received.invoice_time} 10:40:00`,
    ...received,
  })),
})

import {
  amount,
  type Call,
  check,
  copied,
  dateRange,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  input,
  linesOf,
  money,
  needApproved,
  needDate,
  number,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  select,
  sum,
  textarea,
} from '../define'
import { needContract } from '../ledger'
import { owners } from './partners'

/* Invoices to project owners: they are requested, and registered once they are issued. */

const right = 'financeManagement/invoice/open'

/** A registered invoice with 9 % tax. */
function invoice(invoice_number: string, total_money: string) {
  const tax = amount(total_money).times(9).div(109).toDecimalPlaces(2)
  const money = amount(total_money).minus(tax).toFixed(2)
  return { invoice_number, total_money, tax_rate: '9', tax_money: tax.toFixed(2), money, remark: '' }
}

/** The details of the recipient on an invoice. */
function titleOf(name: unknown) {
  const { tax_num, bank_name, bank_account, address, phone } = owners.find(owner => owner.name === name) ?? {}
  return { invoice_title: name, taxpayer_number: tax_num, bank: bank_name, bank_account, address, phone }
}

/** The fields of an invoice in the lines of issued and received invoices. Credit notes are below 0. */
export const invoiceFields = [
  money('total_money', '价税合计', { signed: true }),
  input('tax_rate', '税率'),
  money('tax_money', '税额', { signed: true }),
  money('money', '不含税金额', { signed: true }),
]

function register(call: Call) {
  const { id, principal, invoice_time, issue_attachment_id } = call.body
  const request = call.record('open_invoice', id)
  needApproved(request, '登记开票')
  if (Number(request.status) === 1) refuse('该申请已登记开票')
  needDate('开票日期', invoice_time)
  const invoice_item = linesOf(call.body.invoice_item)
  for (const invoice of invoice_item) for (const field of invoiceFields) check(field, invoice[field.name])
  call.change(request, { principal, invoice_time, issue_attachment_id, invoice_item, status: 1 })
}

/** Returns an example, whatever the picture shows: pictures aren't really read here. */
function identify({ database, id }: Call) {
  if (!database.get('SELECT id FROM files WHERE id = ?', id)) refuse('发票图片不存在')
  return {
    words_result: {
      InvoiceNum: id.slice(-8).padStart(8, '0'),
      TotalAmount: '1000.00',
      TotalTax: '130.00',
      AmountInFiguers: '1130.00',
      InvoiceDate: day(),
      CommodityTaxRate: [{ row: '1', word: '13%' }],
      Remarks: '识别示例，请核对',
    },
  }
}

const ofContract = fieldsOf('construction_contract', 'contract_id')
const figures = copied({
  contract_money: ofContract('contract_money'),
  open_invoice_money: ofContract('open_invoice_money'),
})
export default defineType({
  marking: 'open_invoice',
  name: '开票',
  api: '/finance/open_invoice',
  approval: true,
  title: 'title',
  form: [
    ofProject,
    pick('contract_id', '施工合同', 'construction_contract', { required: true }),
    radio('invoice_type', '发票类型', { 1: '增值税专用发票', 2: '增值税普通发票' }, { value: '1' }),
    fixed('contract_money', '合同总金额(元)'),
    fixed('open_invoice_money', '已开票金额(元)'),
    fixed('no_open_invoice_money', '未开票金额(元)'),
    money('invoice_money', '开票申请金额(元)', { positive: true }),
    number('invoice_tax', '开票税率(%)', { max: 100 }),
    textarea('remark', '开票信息及其他备注'),
    pick('invoice_title', '抬头', partner, { required: true }),
    input('taxpayer_number', '纳税人识别号'),
    input('bank', '开户行'),
    input('bank_account', '账户/账号'),
    input('address', '地址'),
    input('phone', '电话'),
    files(),
  ],
  search: [
    'project_id',
    'contract_id',
    'invoice_title',
    'invoice_type',
    select('status', '开票状态', ['未开', '已开']),
    'firm_id',
    'approve_status',
    dateRange('time', '开票日期'),
  ],
  range: 'invoice_time',
  refers: { principal: 'admin_user', issue_attachment_id: 'file' },
  state: { status: 0, principal: '', invoice_time: '', issue_attachment_id: '', invoice_item: [] },
  ...figures,
  derived: {
    ...figures.derived,
    no_open_invoice_money: ({ contract_money, open_invoice_money }) =>
      amount(contract_money).minus(amount(open_invoice_money)).toFixed(2),
    title: request => `${request.invoice_title_name}_${request.invoice_money}`,
    /** The sum of the invoices that were issued for the request. */
    issued_money: ({ invoice_item }) => sum(invoice_item, 'total_money'),
  },
  beforeSave: (values, call) => needContract(call, 'construction_contract', values),
  reads: { identify: ['', identify] },
  actions: { register: [`${right}/register`, register] },
  seeds: [
    ['临江新城三期安置房', '临江新城投资开发有限公司', 1, '18650000.00', 240],
    ['滨河路道路提升改造', '临江新城投资开发有限公司', 1, '4380000.00', 218],
    ['云溪区第二实验小学', '云溪区教育局', 2, '7230000.00', 208],
    ['临江新城三期安置房', '临江新城投资开发有限公司', 1, '12400000.00', 125],
    ['云溪河防洪堤加固', '云溪区水利局', 2, '2740000.00', 105],
    ['滨河路道路提升改造', '临江新城投资开发有限公司', 1, '4000000.00', 92],
    ['云溪区第二实验小学', '云溪区教育局', 2, '5000000.00', 1, 1],
    ['临江新城三期安置房', '临江新城投资开发有限公司', 1, '9600000.50', 1],
  ].map(([project_id, owner, invoice_type, money, days, approve_status = 99], index) => ({
    project_id,
    contract_id: `${project_id}施工总承包合同`,
    ...titleOf(owner),
    invoice_type,
    invoice_money: money,
    invoice_tax: '9',
    ...(Number(days) > 1 && {
      status: 1,
      principal: '刘婷',
      invoice_time: day(-Number(days)),
      invoice_item: [invoice(`2610300${index + 1}`, String(money))],
    }),
    creator: '赵丽娟',
    createtime: `${day(-Number(days) - (Number(days) > 1 ? 3 : 0))} 14:20:00`,
    approve_status,
  })),
})

import {
  amount,
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  input,
  money,
  needSameProject,
  ofProject,
  partner,
  pick,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { checkOpen, needContract, payable } from '../ledger'

/** The types that are paid with `bills_pay`, in one or more payments. */
const applications = ['everyday_pay', 'project_pay', 'firm_reimburse_pay', 'project_reimburse_pay']
const applicationOf = (payment: Data, call: Call) =>
  applications.map(marking => call.find(marking, payment.finance_pay_id)).find(Boolean)

const payStatus = select('pay_status', '支付状态', ['未完成支付', '已完成支付'])

/** The title that forms give to an application. */
const titleOf = (what: unknown, money: unknown) => `${what}_${Number(money).toFixed(2)}_李晓峰`

const everyday = defineType({
  marking: 'everyday_pay',
  name: '日常付款',
  api: '/finance/everyday_pay',
  approval: true,
  title: 'title',
  form: [
    pick('payer_unit', '付款对象', partner, { required: true }),
    pick('funds_type', '款项类型', 'other_exp_subject_type', { required: true }),
    pick('pay_type', '支付方式', 'pay_type', { required: true }),
    money('pay_money', '申请金额(元)', { required: true, positive: true }),
    input('use_content', '用途说明'),
    remark(),
    files(),
  ],
  search: ['payer_unit', 'funds_type', 'pay_type', payStatus, 'firm_id', 'approve_status', 'time'],
  ...payable('pay_money'),
  seeds: [
    ['澄湖置业有限公司', '房租物业', 96000, 66, 99],
    ['畅流管道工程有限公司', '招待费', 3200, 3, 0],
    ['文汇办公用品经营部', '办公用品', 1860.5, 2, 1],
    ['力合机械租赁有限公司', '车辆费用', 12400, 1, 99],
  ].map(([payer_unit, funds_type, pay_money, days, approve_status]) => ({
    title: titleOf(payer_unit, pay_money),
    createtime: `${day(-Number(days))} 09:30:00`,
    payer_unit,
    funds_type,
    pay_money,
    pay_type: '银行转账',
    approve_status,
  })),
})

/** The project, payee and subject of the payments under each contract. */
const contracts: { readonly [name: string]: readonly [project: string, payee: string, subject: string] } = {
  商品混凝土采购合同: ['临江新城三期安置房', '鼎石混凝土有限公司', '混凝土款'],
  桩基工程分包合同: ['临江新城三期安置房', '磐石基础工程有限公司', '桩基工程款'],
  安置房主体劳务分包合同: ['临江新城三期安置房', '众匠建筑劳务有限公司', '劳务进度款'],
  钢材采购合同: ['临江新城三期安置房', '北川钢材贸易有限公司', '钢材款'],
  塔吊租赁合同: ['云溪区第二实验小学', '力合机械租赁有限公司', '塔吊租赁'],
  主体劳务分包合同: ['云溪区第二实验小学', '众匠建筑劳务有限公司', '劳务进度款'],
  小学主体钢材采购合同: ['云溪区第二实验小学', '望山钢铁贸易有限公司', '钢材款'],
  雨水管网分包合同: ['滨河路道路提升改造', '畅流管道工程有限公司', '管网工程款'],
  护坡混凝土采购合同: ['云溪河防洪堤加固', '鼎石混凝土有限公司', '混凝土款'],
}
/** Contract, amount applied for, amount paid, days since the payment, and the bill that it settles. */
const projectPays = [
  ['商品混凝土采购合同', 3780000, 1890000, 160],
  ['桩基工程分包合同', 8640000, 8640000, 142, '桩基工程进度款'],
  ['雨水管网分包合同', 3400000, 3400000, 130, '雨水管网进度款'],
  ['安置房主体劳务分包合同', 6200000, 6200000, 100, '安置房主体劳务首期进度款'],
  ['钢材采购合同', 6150000, 6150000, 95],
  ['小学主体钢材采购合同', 4350000, 4350000, 70],
  ['钢材采购合同', 5670000, 2800000, 62],
  ['护坡混凝土采购合同', 1680000, 1680000, 58],
  ['安置房主体劳务分包合同', 5800000, 5800000, 45, '安置房主体劳务二期进度款'],
  ['塔吊租赁合同', 192000, 96000, 40],
  ['小学主体钢材采购合同', 2450000, 2450000, 28],
  ['主体劳务分包合同', 2100000, 1000000.5, 0, '主体劳务首期进度款'],
  // One refused, one in approval.
  ['小学主体钢材采购合同', 1150000, 0, 5, '', -1],
  ['护坡混凝土采购合同', 860000, 0, 2, '', 1],
].map(([contract_id, pay_money, paid, days, bill, approve_status]) => {
  const [project_id, payer_unit, funds_type] = contracts[String(contract_id)] ?? []
  return {
    title: titleOf(project_id, pay_money),
    application: {
      ...{ project_id, contract_id, payer_unit, funds_type, pay_money, approve_status },
      ...(bill && { source_bills_type: 1, source_bills_id: bill, supplier: payer_unit }),
    },
    paid: Number(paid).toFixed(2),
    days: Number(days),
    firm_account: '工程款专户',
  }
})
const rent = {
  title: titleOf('澄湖置业有限公司', 96000),
  paid: '96000.00',
  days: 60,
  firm_account: '集团基本户',
}

/** The types of bills that an application can settle, in the order of `source_bills_type`: type → amount due. */
const bills = {
  subletting_progress: 'apply_money',
  subletting_labour: 'register_money',
  lease_clearing: 'total_clearing_money',
  lease_temporary: 'total_clearing_money',
  material_clearing: 'total_clearing_money',
}
/** The bill that an application settles, and what is due for it. */
function billOf({ source_bills_type, source_bills_id }: Data, call: Call) {
  const [kind, due] = Object.entries(bills)[Number(source_bills_type) - 1] ?? []
  const bill = kind && call.find(kind, source_bills_id)
  return bill && due ? { bill, due: bill[due] } : undefined
}

const project = defineType({
  marking: 'project_pay',
  name: '项目付款',
  api: '/finance/project_pay',
  approval: true,
  title: 'title',
  form: [
    ofProject,
    select(
      'source_bills_type',
      '源单类型',
      ['不关联', '劳务进度款', '零星劳务单', '租赁结算', '临时机械登记', '材料结算单'],
      { value: '0' },
    ),
    pick('source_bills_id', '关联源单', Object.keys(bills)),
    pick('supplier', '源单供应商', partner, { kind: 'disabledInputTitle' }),
    pick('payer_unit', '付款对象', partner, { required: true }),
    pick('contract_id', '采购合同', 'procurement_contract'),
    pick('funds_type', '款项类型', 'pro_exp_subject_type', { required: true }),
    pick('pay_type', '支付方式', 'pay_type', { required: true }),
    input('use_content', '用途说明'),
    money('pay_money', '申请金额(元)', { required: true, positive: true }),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    'contract_id',
    'payer_unit',
    'funds_type',
    'pay_type',
    payStatus,
    'firm_id',
    'approve_status',
    'time',
  ],
  ...payable('pay_money', {
    contract_money: (pay, call) => call.find('procurement_contract', pay.contract_id)?.contract_money ?? 0,
  }),
  beforeSave: (pay, call) => {
    const found = billOf(pay, call)
    if (!found) pay.source_bills_id = ''
    needSameProject('源单', found?.bill, pay)
    needContract(call, 'procurement_contract', pay)
  },
  limits: (pay, call) => {
    const found = billOf(pay, call)
    if (!found) return
    const { bill, due } = found
    if (bill.approve_status !== 99) refuse('源单审批通过后才能申请付款')
    const others = call.all('project_pay', { source_bills_id: bill.id, approve_status: 99 })
    const open = amount(due).minus(sum(others, 'pay_money'))
    if (amount(pay.pay_money).gt(open)) refuse(`该源单只剩${open.toFixed(2)}元可申请付款`)
  },
  seeds: projectPays.map(({ title, application, days }) => ({
    title,
    ...application,
    pay_type: '银行转账',
    createtime: `${day(-days - 4)} 10:20:00`,
  })),
})

const payment = defineType({
  marking: 'bills_pay',
  name: '付款支付',
  api: '/finance/bills_pay',
  right: 'financeManagement/pay/billsPay',
  title: 'title',
  further: [
    pick('finance_pay_id', '付款申请', applications),
    money('the_pay_money', '支付金额', { positive: true }),
    date('pay_time', '交易日期'),
    remark(),
  ],
  refers: { firm_account: 'firm_account', attachment_id: 'file' },
  derived: Object.fromEntries(
    ['title', 'pay_money', 'paid_money', 'pay_type_name', 'payer_unit_name'].map(field => [
      field,
      (payment: Data, call: Call) => applicationOf(payment, call)?.[field],
    ]),
  ),
  beforeSave: (payment, call, before) => {
    if (before) payment.finance_pay_id = before.finance_pay_id
    checkOpen(call.body, applicationOf(payment, call) ?? refuse('付款申请不存在或已删除'), before)
  },
  moves: (payment, call) => ({
    out: payment.the_pay_money,
    date: payment.pay_time,
    for: applicationOf(payment, call),
  }),
  seeds: [rent, ...projectPays.filter(({ paid }) => Number(paid))].map(
    ({ title, paid, days, firm_account }) => ({
      finance_pay_id: title,
      the_pay_money: paid,
      firm_account,
      pay_time: day(-days),
      creator: '孙浩',
      createtime: `${day(-(days || 1))} 15:40:00`,
    }),
  ),
})

export default [everyday, project, payment]

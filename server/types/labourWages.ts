import { checkContract, contract, supplier } from '../contracted'
import {
  amount,
  type Call,
  type Data,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  input,
  money,
  needApproved,
  needDate,
  ofProject,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { checkOpen, payable } from '../ledger'
import { askableFor, ofWorker, statusOf, withWages } from '../wages'
import { names, needOneLineEach, sites, team, worker } from './labourWork'

/* Requests for the wages of labourers, and their payments. */

const paymentsOf = ({ id }: Data, call: Call) => call.all('labour_payment_pay', { payment_id: id })

const request = defineType({
  marking: 'labour_payment',
  name: '劳务付款',
  api: '/labourservice/payment',
  readers: ['financeManagement/trade'],
  approval: true,
  form: [
    input('payment_theme', '付款主题', { required: true }),
    date('apply_time', '申请日期', { required: true }),
    ofProject,
    contract,
    supplier,
    team,
    money('lead_money', '带班付款(元)', { value: '0' }),
    fixed('total_wage_money', '工人付款(元)', { value: '0.00' }),
    fixed('apply_money', '申请金额(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  search: [
    'payment_theme',
    'project_id',
    'supplier',
    'team_id',
    select('paid_status', '支付状态', ['未支付', '部分支付', '已支付']),
    'firm_id',
    'approve_status',
    'time',
  ],
  lines: { item: [worker, money('apply_wage', '本次付款申请金额')] },
  names,
  ...payable('apply_money', {
    item: (request, call) =>
      request.item.map((line: Data) => withWages({ ...ofWorker(line, call), ...line }, request, call)),
    total_wage_money: ({ item }) => sum(item, 'apply_wage'),
    apply_money: ({ total_wage_money, lead_money }) =>
      amount(total_wage_money).plus(amount(lead_money)).toFixed(2),
    // Includes payments by suppliers, which don't move the company's money.
    paid_money: (request, call) => sum(paymentsOf(request, call), 'pay_money'),
    paid_lead_money: ({ paid_money }) => paid_money,
    paid_status: ({ paid_money, apply_money }) => statusOf(paid_money, apply_money),
    pay_item: paymentsOf,
    contract_id: ({ procurement_contract_id }) => procurement_contract_id,
    payer_name: ({ team_name, supplier_name }) => team_name || supplier_name,
  }),
  beforeSave: checkContract,
  /** Wages can only be requested once, and on the project on which they were earned. */
  limits: (request, call) => {
    needOneLineEach('工人付款明细', request.item)
    if (!amount(request.apply_money).gt(0)) refuse('请填写工人付款或带班付款的金额')
    for (const line of request.item) {
      const open = askableFor(call, request, line)
      const where = `${line.worker_name}在${request.project_name}`
      if (open.lt(amount(line.apply_wage)))
        refuse(`${where}可申请的工资还有${open.toFixed(2)}元，请核对金额，或先登记用工并审批通过`)
    }
  },
  seeds: [
    {
      payment_theme: '钢筋一班六层施工工资',
      apply_time: day(-13),
      ...sites.钢筋一班,
      lead_money: '800.00',
      item: [
        { roster_id: '张铁柱', apply_wage: '9900.00' },
        { roster_id: '李大勇', apply_wage: '8750.00' },
        { roster_id: '王秀兰', apply_wage: '6240.00' },
      ],
      creator: '高伟',
    },
    {
      payment_theme: '砌筑班组首期工资',
      apply_time: day(-10),
      ...sites.砌筑班组,
      item: [
        { roster_id: '陈家旺', apply_wage: '8000.00' },
        { roster_id: '杨满仓', apply_wage: '8000.00' },
        { roster_id: '周小妹', apply_wage: '4000.00' },
      ],
      creator: '高伟',
    },
    {
      payment_theme: '木工二班模板安装工资',
      apply_time: day(-2),
      ...sites.木工二班,
      item: [
        { roster_id: '赵永刚', apply_wage: '10000.00' },
        { roster_id: '刘建设', apply_wage: '10000.00' },
      ],
      approve_status: 1,
    },
  ],
})

const ofRequest = fieldsOf('labour_payment', 'payment_id')
/** The wage that a request contains for the worker of a line. */
const appliedFor = (request: Data | undefined, { roster_id }: Data) =>
  request?.item.find((line: Data) => String(line.roster_id) === String(roster_id))?.apply_wage

const payment = defineType({
  marking: 'labour_payment_pay',
  // Everyone who sees a payment may correct or delete it.
  right: { edit: '', del: '' },
  name: '劳务付款支付',
  api: '/labourservice/payment/pay',
  readers: ['financeManagement/trade'],
  calls: { list: false, deletes: 'path' },
  title: 'payment_name',
  further: [
    pick('payment_id', '劳务付款', 'labour_payment'),
    radio('pay_btype', '支付单位', ['公司支付', '供应商支付']),
    pick('funds_type', '款项类型', 'pro_exp_subject_type'),
    pick('pay_type', '支付方式', 'pay_type'),
    pick('firm_account', '支付账户', 'firm_account'),
    date('pay_time', '支付日期'),
    money('pay_lead_money', '本次带班'),
    money('money', '未支付金额'),
  ],
  lines: { item: [worker, money('this_paid_money', '本次支付金额')] },
  names,
  derived: {
    item: ({ item, payment_id }, call) =>
      item.map((line: Data) => {
        const request = call.find('labour_payment', payment_id)
        const apply_wage = appliedFor(request, line)
        return withWages({ ...ofWorker(line, call), ...line, apply_wage }, request ?? {}, call)
      }),
    pay_wage_money: ({ item }) => sum(item, 'this_paid_money'),
    pay_money: ({ pay_wage_money, pay_lead_money }) =>
      amount(pay_wage_money).plus(amount(pay_lead_money)).toFixed(2),
    project_id: ofRequest('project_id'),
    team_id: ofRequest('team_id'),
  },
  beforeSave: (payment, call, before) => {
    if (before) payment.payment_id = before.payment_id
    checkOpen(payment, call.record('labour_payment', payment.payment_id), before)
  },
  limits: (payment, call) => {
    const request = call.record('labour_payment', payment.payment_id)
    needApproved(request, '支付')
    needDate('支付日期', payment.pay_time)
    const others = paymentsOf(request, call)
    const need = (name: string, paid: unknown, due: unknown, known: string) => {
      const open = amount(due).minus(known)
      if (open.lt(amount(paid))) refuse(`${name}本次最多还可支付${open.toFixed(2)}元`)
    }
    needOneLineEach('工人付款明细', payment.item)
    for (const { roster_id, worker_name, this_paid_money, apply_wage } of payment.item) {
      const known = others
        .flatMap(({ item }) => item)
        .filter((line: Data) => String(line.roster_id) === String(roster_id))
      need(worker_name, this_paid_money, apply_wage, sum(known, 'this_paid_money'))
    }
    need('带班', payment.pay_lead_money, request.lead_money, sum(others, 'pay_lead_money'))
    if (!amount(payment.pay_money).gt(0)) refuse('支付金额必须大于0')
  },
  moves: ({ pay_btype, pay_money, pay_time, funds_type, payment_id }, call) => ({
    out: Number(pay_btype) ? 0 : pay_money,
    date: pay_time,
    subject: funds_type,
    for: call.find('labour_payment', payment_id),
  }),
  seeds: [
    {
      payment_id: '钢筋一班六层施工工资',
      pay_lead_money: '800.00',
      pay_time: day(-11),
      item: [
        { roster_id: '张铁柱', this_paid_money: '9900.00' },
        { roster_id: '李大勇', this_paid_money: '8750.00' },
        { roster_id: '王秀兰', this_paid_money: '6240.00' },
      ],
    },
    {
      payment_id: '砌筑班组首期工资',
      pay_lead_money: 0,
      pay_time: day(-7),
      item: [
        { roster_id: '陈家旺', this_paid_money: '4000.00' },
        { roster_id: '杨满仓', this_paid_money: '4000.00' },
        { roster_id: '周小妹', this_paid_money: '2000.00' },
      ],
    },
  ].map(payment => ({
    ...payment,
    pay_btype: 0,
    funds_type: '劳务进度款',
    pay_type: '银行转账',
    firm_account: '农民工工资专户',
    creator: '孙浩',
  })),
})

export default [request, payment]

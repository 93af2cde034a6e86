import dayjs from 'dayjs'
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
  number,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { payable } from '../ledger'
import { ofWorker, statusOf, wages, wagesOf, withWages } from '../wages'

/* The work of labourers is registered; their wages are applied for, and paid. */

const contract = pick('procurement_contract_id', '采购合同', 'procurement_contract')
const supplier = pick('supplier', '供应商', partner)
const team = pick('team_id', '关联班组', 'labour_team')
const worker = pick('roster_id', '工人', 'labour_roster')
const names = { roster_id: 'worker_name' }

/** The sites of the first company, with who supplies the team. */
const sites = {
  钢筋一班: { project_id: '临江新城三期安置房', team_id: '钢筋一班', source: 1 },
  砌筑班组: {
    project_id: '临江新城三期安置房',
    team_id: '众匠砌筑抹灰班组（临江新城三期安置房项目）',
    source: 2,
    supplier: '众匠建筑劳务有限公司',
  },
  木工二班: { project_id: '云溪区第二实验小学', team_id: '木工二班', source: 1 },
}
const rates = (cost: number) => ({
  ...{ cost, overtime_cost: cost / 8 },
  ...{ worker_cost: cost, worker_overtime_cost: cost / 8 },
})
const days = (roster_id: string, quantity: number, cost: number, overtime_min = 0) => ({
  ...{ roster_id, type: 0, quantity, overtime_min },
  ...rates(cost),
})
const pieces = (roster_id: string, type_id: string, quantity: number, price: number) => ({
  ...rates(price),
  ...{ roster_id, type: 1, type_id, quantity, overtime_min: 0 },
})

/** Every line is about another worker. */
function needWorkers(title: string, item: readonly Data[]) {
  if (!item.length) refuse(`请添加${title}`)
  const known = new Set()
  for (const { roster_id, worker_name } of item) {
    if (known.has(String(roster_id))) refuse(`${worker_name}在${title}中重复`)
    known.add(String(roster_id))
  }
}

const priced = (line: Data): Data => {
  const work = amount(line.quantity).times(amount(line.cost)).toFixed(2)
  const overtime = amount(line.overtime_min).times(amount(line.overtime_cost)).toFixed(2)
  return {
    ...line,
    work_wage: work,
    overtime_wage: overtime,
    total_wage: amount(work).plus(overtime).toFixed(2),
  }
}
const isDayWork = ({ type }: Data) => Number(type) === 0

/** The days that a registration is about. */
const periodOf = ({ register_time, start_time, end_time }: Data) => {
  const first = start_time || register_time || end_time
  return [first, end_time || first] as const
}
/** Nobody has more working days than there are: those of other registrations at that time count, too. */
function needDays(register: Data, call: Call) {
  const [first, last] = periodOf(register)
  for (const { roster_id, worker_name, quantity } of register.item.filter(isDayWork)) {
    const others = wages(call, 'earned', { roster_id: String(roster_id) }).filter(({ line, record }) => {
      const [from, to] = periodOf(record)
      return isDayWork(line) && from <= last && to >= first
    })
    const days = others.flatMap(({ record }) => periodOf(record)).concat(first, last)
    const count = dayjs(days.toSorted().at(-1)).diff(days.toSorted()[0], 'day') + 1
    const known = sum(
      others.map(({ line }) => line),
      'quantity',
    )
    if (others.length && amount(quantity).plus(known).gt(count))
      refuse(`${worker_name}在该时间已登记${Number(known)}个工，不能重复登记`)
  }
}

const register = defineType({
  marking: 'labour_register',
  name: '用工登记',
  api: '/labourservice/register',
  approval: true,
  form: [
    input('reasons', '用工事由', { required: true }),
    ofProject,
    contract,
    radio('source', '班组来源', { 1: '自有班组', 2: '供应商' }, { value: '1' }),
    supplier,
    team,
    date('register_time', '用工登记日期', { required: true }),
    date('start_time', '用工开始时间'),
    date('end_time', '用工结束时间'),
    fixed('total_wage_money', '累计工资(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  search: ['reasons', 'project_id', 'supplier', 'team_id', 'register_time', 'firm_id', 'approve_status'],
  lines: {
    item: [
      worker,
      pick('type_id', '分项名称', 'subentry_type'),
      money('cost', '日薪/单价'),
      money('overtime_cost', '加班费'),
      number('quantity', '工天/工程量'),
      number('overtime_min', '加班时长'),
    ],
  },
  names,
  derived: {
    item: ({ item }, call) =>
      item.map((line: Data) => {
        const { type_name: work_type_name, ...worker } = ofWorker(line, call)
        const { extra } = call.find('subentry_type', line.type_id) ?? {}
        return priced({ ...worker, work_type_name, extra, ...line })
      }),
    total_wage_money: ({ item }) => sum(item, 'total_wage'),
  },
  limits: (register, call) => {
    needWorkers('记工明细', register.item)
    const [first, last] = periodOf(register)
    if (first > last) refuse('用工结束时间不能早于开始时间')
    for (const { worker_name, quantity, cost, overtime_min, overtime_cost, total_wage } of register.item) {
      if ([quantity, cost, overtime_min, overtime_cost].some(figure => amount(figure).lt(0)))
        refuse(`${worker_name}的记工不能小于0`)
      if (!amount(total_wage).gt(0)) refuse(`${worker_name}的合计工资必须大于0`)
    }
    needDays(register, call)
  },
  seeds: [
    {
      reasons: '六层梁板钢筋绑扎',
      ...sites.钢筋一班,
      register_time: day(-15),
      start_time: day(-45),
      end_time: day(-16),
      item: [days('张铁柱', 26, 360, 12), days('李大勇', 25, 350), days('王秀兰', 26, 240)],
      creator: '高伟',
      createtime: `${day(-15)} 17:10:00`,
    },
    {
      reasons: '一层砌体砌筑',
      ...sites.砌筑班组,
      register_time: day(-12),
      start_time: day(-40),
      end_time: day(-13),
      item: [
        pieces('陈家旺', '砌体砌筑', 42.5, 280),
        pieces('杨满仓', '砌体砌筑', 38, 280),
        days('周小妹', 24, 230),
      ],
      creator: '高伟',
      createtime: `${day(-12)} 17:30:00`,
    },
    {
      reasons: '教学楼二层模板安装',
      ...sites.木工二班,
      register_time: day(-9),
      start_time: day(-38),
      end_time: day(-10),
      item: [
        pieces('赵永刚', '模板安装', 310, 46),
        pieces('刘建设', '模板安装', 295.5, 46),
        days('吴根生', 20, 400),
      ],
      creator: '梁晨',
      createtime: `${day(-9)} 18:05:00`,
    },
    {
      reasons: '八层柱钢筋绑扎',
      ...sites.钢筋一班,
      register_time: day(-1),
      start_time: day(-1),
      end_time: day(-1),
      item: [days('张铁柱', 1, 360, 2), days('李大勇', 1, 350), days('王秀兰', 0.5, 240)],
      approve_status: 1,
      createtime: `${day(-1)} 18:20:00`,
    },
  ],
})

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
    item: ({ item }, call) => item.map((line: Data) => withWages({ ...ofWorker(line, call), ...line }, call)),
    total_wage_money: ({ item }) => sum(item, 'apply_wage'),
    apply_money: ({ total_wage_money, lead_money }) =>
      amount(total_wage_money).plus(amount(lead_money)).toFixed(2),
    // Suppliers pay, too; that moves no money of the company.
    paid_money: (request, call) => sum(paymentsOf(request, call), 'pay_money'),
    paid_lead_money: ({ paid_money }) => paid_money,
    paid_status: ({ paid_money, apply_money }) => statusOf(paid_money, apply_money),
    pay_item: paymentsOf,
    contract_id: ({ procurement_contract_id }) => procurement_contract_id,
    payer_name: ({ team_name, supplier_name }) => team_name || supplier_name,
  }),
  /** What one request asks for, the next can't. */
  limits: ({ item, lead_money }, call) => {
    needWorkers('工人付款明细', item)
    if (amount(lead_money).lt(0)) refuse('带班付款不能小于0')
    for (const { roster_id, worker_name, apply_wage } of item) {
      if (!amount(apply_wage).gt(0)) refuse(`${worker_name}的申请金额必须大于0`)
      const whose = { roster_id: String(roster_id) }
      const open = amount(wagesOf(call, 'earned', whose)).minus(wagesOf(call, 'applied', whose))
      if (open.lt(apply_wage)) refuse(`${worker_name}可申请的工资还有${open.toFixed(2)}元`)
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
/** What a request asks for the worker of a line. */
const appliedFor = (request: Data | undefined, { roster_id }: Data) =>
  request?.item.find((line: Data) => String(line.roster_id) === String(roster_id))?.apply_wage

const payment = defineType({
  marking: 'labour_payment_pay',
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
  ],
  lines: { item: [worker, money('this_paid_money', '本次支付金额')] },
  names,
  derived: {
    item: ({ item, payment_id }, call) =>
      item.map((line: Data) => {
        const apply_wage = appliedFor(call.find('labour_payment', payment_id), line)
        return withWages({ ...ofWorker(line, call), ...line, apply_wage }, call)
      }),
    pay_wage_money: ({ item }) => sum(item, 'this_paid_money'),
    pay_money: ({ pay_wage_money, pay_lead_money }) =>
      amount(pay_wage_money).plus(amount(pay_lead_money)).toFixed(2),
    project_id: ofRequest('project_id'),
    team_id: ofRequest('team_id'),
  },
  beforeSave: (payment, _, before) => {
    if (before) payment.payment_id = before.payment_id
  },
  limits: (payment, call) => {
    const request = call.record('labour_payment', payment.payment_id)
    needApproved(request, '支付')
    const others = paymentsOf(request, call)
    const need = (name: string, paid: unknown, due: unknown, known: string) => {
      const open = amount(due).minus(known)
      if (amount(paid).lt(0)) refuse(`${name}的支付金额不能小于0`)
      if (open.lt(amount(paid))) refuse(`${name}本次最多还可支付${open.toFixed(2)}元`)
    }
    needWorkers('工人付款明细', payment.item)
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

export default [register, request, payment]

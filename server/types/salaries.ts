import dayjs from 'dayjs'
import {
  amount,
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  ids,
  money,
  month,
  needApproved,
  needDate,
  number,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
  year,
} from '../define'

/* The salaries of staff. Salary sheets are open to those who manage them, and to finance, which pays them. */

/** The amounts of a line that its sheet sums up. */
const parts = {
  overtime_money: '加班费',
  perf_money: '绩效',
  bonus_money: '奖金',
  insure_money: '保险',
  mantax_money: '个税扣除',
  borrow_money: '借款',
  withhold_money: '扣款',
  dealwith_money: '应发工资',
  paid_money: '实发工资',
}
const amounts = Object.keys(parts)

/** The salary of one employee with its additions and deductions. */
function line(staff_id: string, department_id: string, base: number, perf: number, overtime = 0, borrow = 0) {
  const [insure, mantax] = [base * 0.105, perf * 0.03]
  const dealwith = amount(base).plus(overtime).plus(perf)
  return {
    staff_id,
    department_id,
    salary_explain: '月薪制',
    work_days: 22,
    base_pay_money: base,
    overtime_money: overtime,
    perf_money: perf,
    bonus_money: 0,
    insure_money: insure,
    mantax_money: mantax,
    borrow_money: borrow,
    withhold_money: 0,
    dealwith_money: dealwith.toNumber(),
    paid_money: dealwith.minus(insure).minus(mantax).minus(borrow).toNumber(),
    remark: borrow ? '扣回上月借款' : '',
  }
}
const linesOf = (people: readonly Parameters<typeof line>[]) => people.map(person => line(...person))
/** The lines of the first company: name, department, base pay, performance pay, overtime pay and loan. */
const group = linesOf([
  ['陈志远', '总经办', 26000, 8000],
  ['王建国', '工程管理部', 15000, 4200],
  ['李晓峰', '工程管理部', 8600, 1500],
  ['高伟', '第一项目部', 12000, 3500, 600],
  ['罗军', '第一项目部', 7200, 1200, 850.5],
  ['梁晨', '第二项目部', 12000, 3200],
  ['宋佳怡', '第二项目部', 6200, 800],
  ['黄志强', '市场经营部', 13000, 5200],
  ['何雨桐', '市场经营部', 7000, 1300],
  ['刘婷', '财务部', 12500, 2600],
  ['赵丽娟', '财务部', 8200, 1200],
  ['孙浩', '财务部', 6800, 900],
  ['周明远', '人事行政部', 10500, 1600],
  ['吴敏', '人事行政部', 9800, 1600],
  ['郑雅文', '人事行政部', 6600, 800],
  ['唐勇', '物资设备部', 11000, 2200],
  ['韩雪', '物资设备部', 6800, 900, 0, 500],
  ['冯刚', '质量安全部', 11500, 2400],
  ['董洁', '质量安全部', 7200, 1000],
])
const municipal = linesOf([
  ['欧阳振华', '市政工程部', 12000, 3000],
  ['程晓东', '市政工程部', 10500, 1800],
  ['曹琳', '市政综合办公室', 9000, 1400],
])

function pay(call: Call) {
  const { id, pay_time, funds_type = '', pay_type = '', firm_account, pay_attachment_id = '' } = call.body
  const sheet = call.record('staff_salary', id)
  needApproved(sheet, '发放')
  if (sheet.grant_status) refuse('该工资表已发放')
  needDate('发放时间', pay_time)
  const payout = { pay_time, funds_type, pay_type, firm_account, pay_attachment_id }
  call.change(sheet, { grant_status: 1, pay_man: call.session.user, ...payout })
}

const sheet = defineType({
  marking: 'staff_salary',
  name: '工资表登记',
  api: '/oawork/staff_salary',
  approval: true,
  title: 'title',
  form: [
    pick('firm_id', '所属公司', 'firm', { required: true }),
    year('salary_year', '工资年份', { required: true }),
    month('salary_month', '工资月份', { required: true }),
    date('grant_time', '计划发放日期', { required: true }),
    select('grant_status', '发放状态', ['未发放', '已发放'], { value: 0, props: { valuedisabled: true } }),
    radio('need_confirm', '是否需要员工确认', ['否', '是'], { value: '1' }),
    remark(),
    files(),
  ],
  lines: {
    salary_item: [
      pick('staff_id', '员工', 'admin_user'),
      pick('firm_id', '公司', 'firm'),
      pick('department_id', '部门', 'department'),
      number('work_days', '出勤天数'),
      money('base_pay_money', '基本工资'),
      // The tax is below 0 if it is refunded, the net salary if the deductions exceed the gross salary.
      ...Object.entries(parts).map(([name, title]) =>
        money(name, title, ['mantax_money', 'paid_money'].includes(name) ? { signed: true } : {}),
      ),
    ],
  },
  names: { staff_id: 'username' },
  refers: {
    funds_type: 'other_exp_subject_type',
    pay_type: 'pay_type',
    firm_account: 'firm_account',
    pay_man: 'admin_user',
    pay_attachment_id: 'file',
  },
  state: {
    grant_status: 0,
    pay_time: '',
    funds_type: '',
    pay_type: '',
    firm_account: '',
    pay_man: '',
    pay_attachment_id: '',
  },
  derived: {
    title: ({ salary_year, salary_month }) => `${salary_year}年${salary_month}月工资表`,
    register_man_num: ({ salary_item }) => salary_item.length,
    ...Object.fromEntries(
      amounts.map(name => [`total_${name}`, (sheet: Data) => sum(sheet.salary_item, name)]),
    ),
  },
  shows: ({ approve_status }, call) => approve_status === 99 || call.may('personnel/payroll'),
  moves: ({ grant_status, total_paid_money, pay_time, pay_man }) => ({
    out: grant_status ? total_paid_money : 0,
    date: pay_time,
    party: '员工',
    by: pay_man,
  }),
  limits: ({ salary_item }, call) => {
    const nobody = salary_item.findIndex(({ staff_id }: Data) => !call.find('admin_user', staff_id))
    if (nobody >= 0) refuse(`请选择第${nobody + 1}行的员工`)
  },
  approved(sheet, call) {
    if (!Number(sheet.need_confirm)) return
    for (const { id, staff_id } of sheet.salary_item) {
      const slip = call.add('salary_slip', {
        creator: ids(staff_id)[0],
        sheet: sheet.id,
        line: id,
        is_confirm: 0,
      })
      call.inform([slip.creator], slip, `请确认工资条：${sheet.title}`)
    }
  },
  beforeDelete: ({ id }, call) => {
    for (const slip of call.all('salary_slip', { sheet: id })) call.remove(slip)
  },
  actions: { pay: ['financeManagement/pay/salaryClearing/pay', pay] },
  seeds: [
    { back: 3, grant: 82, salary_item: group, paid: true },
    { back: 2, grant: 52, salary_item: group, paid: true },
    { back: 1, grant: 22, salary_item: group, paid: true },
    { back: 0, grant: -3, salary_item: group },
    { back: 0, grant: -10, salary_item: municipal, firm: 2, approve_status: 1 },
  ].map(({ back, grant, paid, salary_item, firm = 1, ...seed }) => {
    const worked = dayjs().subtract(back + 1, 'month')
    return {
      firm_id: firm,
      salary_year: worked.format('YYYY'),
      salary_month: worked.month() + 1,
      grant_time: day(-grant),
      need_confirm: Number(!paid),
      salary_item: salary_item.map(line => ({ ...line, firm_id: firm })),
      ...(paid && {
        grant_status: 1,
        pay_time: day(-grant),
        funds_type: '工资福利',
        pay_type: '银行转账',
        firm_account: '集团基本户',
        pay_man: '孙浩',
      }),
      creator: '吴敏',
      createtime: `${day(-30 * back - 3)} 14:20:00`,
      ...seed,
    }
  }),
})

const sheetOf = (slip: Data, call: Call): Data => call.find('staff_salary', slip.sheet) ?? {}
const lineOf = (slip: Data, call: Call): Data =>
  sheetOf(slip, call).salary_item?.find(({ id }: Data) => id === slip.line) ?? {}

/** A payslip: one line of an approved sheet. It belongs to the employee. */
const slip = defineType({
  marking: 'salary_slip',
  name: '工资条',
  api: '/oawork/staff_salary',
  calls: { list: false, look: 'salary', add: false, edit: false, del: false },
  right: { see: 'personnel/payroll' },
  state: { sheet: 0, line: 0, is_confirm: 0 },
  derived: Object.fromEntries([
    ...['title', 'grant_time', 'salary_year', 'salary_month'].map(name => [
      name,
      (slip: Data, call: Call) => sheetOf(slip, call)[name],
    ]),
    ...amounts.map(name => [name, (slip: Data, call: Call) => lineOf(slip, call)[name]]),
  ]),
  actions: {
    confirm: [
      '',
      call => {
        const slip = call.record('salary_slip', call.id)
        if (slip.creator !== call.session.user) refuse('只能确认自己的工资条')
        call.change(slip, { is_confirm: 1 })
      },
    ],
  },
})

/** The salary sheets as finance lists them, to pay them. */
const clearing = defineType({
  marking: 'salary_clearing',
  name: '工资结算',
  refers: { sheet: 'staff_salary' },
  search: ['salary_year', 'salary_month', 'grant_status', 'creator', 'firm_id', 'time'].map(
    name => sheet.form?.find(field => field.name === name) ?? name,
  ),
})

export default [sheet, slip, clearing]

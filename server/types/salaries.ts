import {
  amount,
  type Data,
  date,
  day,
  defineType,
  files,
  month,
  pick,
  radio,
  remark,
  select,
  sum,
  year,
} from '../define'

const parts = ['overtime', 'perf', 'bonus', 'insure', 'mantax', 'borrow', 'withhold', 'dealwith', 'paid']

/** One employee's pay: what is added, and what is taken off. */
function line(staff_id: string, base: number, perf: number, overtime = 0, borrow = 0) {
  const [insure, mantax] = [base * 0.105, perf * 0.03]
  const dealwith = amount(base).plus(overtime).plus(perf)
  return {
    staff_id,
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
    remark: borrow ? '扣回上月备用金借款' : '',
  }
}

export default defineType({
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
    select('grant_status', '发放状态', ['未发放', '已发放'], { value: '0' }),
    radio('need_confirm', '是否需要员工确认', ['否', '是'], { value: '1' }),
    remark(),
    files(),
  ],
  lines: {
    salary_item: [
      pick('staff_id', '员工', 'admin_user'),
      pick('firm_id', '公司', 'firm'),
      pick('department_id', '部门', 'department'),
    ],
  },
  names: { staff_id: 'username' },
  derived: {
    title: ({ salary_year, salary_month }) => `${salary_year}年${salary_month}月工资表`,
    register_man_num: ({ salary_item }) => salary_item.length,
    ...Object.fromEntries(
      parts.map(part => [`total_${part}_money`, (sheet: Data) => sum(sheet.salary_item, `${part}_money`)]),
    ),
  },
  seeds: [1, 0].map(back => {
    const [salary_year, salary_month] = day(-30 * back - 28).split('-')
    return {
      firm_id: '澜岳建设集团有限公司',
      salary_year,
      salary_month: Number(salary_month),
      grant_time: day(10 - 30 * back),
      grant_status: back,
      need_confirm: 1,
      salary_item: [
        { ...line('高伟', 12000, 3500, 600), firm_id: 1, department_id: '第一项目部' },
        { ...line('罗军', 7200, 1200, 850.5), firm_id: 1, department_id: '第一项目部' },
        { ...line('韩雪', 6800, 900, 0, 500), firm_id: 1, department_id: '物资设备部' },
      ],
      creator: '刘婷',
      createtime: `${day(-30 * back - 3)} 14:20:00`,
      approve_status: back ? 99 : 1,
    }
  }),
})

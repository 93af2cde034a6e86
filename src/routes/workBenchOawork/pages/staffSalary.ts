import { defineRecord } from '@/records/defineRecord'
import { approvalBadge } from '@/records/states'
import { optionsOf } from '@/utils/labels'
import { difference, money, sum, yuan } from '@/utils/money'
import { type SalaryLine, type SalarySheet, salaryTotals, sheetFields } from '../../salary'

const columns = {
  员工名称: 'username',
  实发工资: 'paid_money',
  公司名称: 'firm_name',
  部门名称: 'department_name',
} as const

const gross = (line: SalaryLine) => sum(line.base_pay_money, line.overtime_money, line.perf_money)
const amount = (title: string) => ({ title, kind: 'inputNumber' }) as const

export default defineRecord<SalarySheet>({
  marking: 'staff_salary',
  name: '工资表登记',
  api: '/oawork/staff_salary',
  right: 'personnel/payroll',
  titles: { list: '工资表登记' },

  fields: { ...sheetFields, createtime: { range: ['reach_time_start', 'reach_time_end'] } },

  card: {
    title: sheet => `${sheet.salary_year}年${sheet.salary_month}月实付合计${money(sheet.total_paid_money)}元`,
    badge: approvalBadge,
    rows: [
      { 发放状态: 'grant_status', 计划发放日期: 'grant_time' },
      { 登记人: 'creator_name', 发放日期: sheet => sheet.pay_time || sheet.grant_time },
      { 所属公司: 'firm_name' },
      { 登记时间: 'createtime' },
    ],
  },

  list: { deletes: 'any' },

  form: {
    approval: 'always',
    lines: {
      salary_item: {
        title: '工资明细',
        columns,
        key: 'staff_id',
        live: true,
        add: [
          {
            text: '从员工中选择',
            from: 'staff',
            row: employee => ({
              username: String(employee.username),
              firm_id: employee.firm_id,
              department_id: employee.department_id,
              staff_id: employee.id,
              salary_explain: '',
              work_days: 0,
              base_pay_money: 0,
              overtime_money: 0,
              perf_money: 0,
              bonus_money: 0,
              insure_money: 0,
              mantax_money: 0,
              borrow_money: 0,
              withhold_money: 0,
              dealwith_money: 0,
              paid_money: 0,
              remark: '',
              firm_name: String(employee.firm_name),
              department_name: String(employee.departmen_name),
            }),
          },
        ],
        editor: {
          fields: {
            username: { title: '姓名', fixed: true },
            salary_explain: { title: '工资标准' },
            base_pay_money: amount('基本工资'),
            work_days: amount('出勤天数'),
            overtime_money: amount('加班费'),
            perf_money: amount('绩效'),
            bonus_money: amount('奖金'),
            insure_money: amount('保险'),
            // Negative if tax is refunded.
            mantax_money: { ...amount('个税扣除'), signed: 'rarely' },
            borrow_money: amount('借款'),
            withhold_money: amount('扣款'),
            dealwith_money: amount('应发工资'),
            remark: { title: '备注' },
            // Negative if the deductions exceed the salary.
            paid_money: { ...amount('实发工资'), signed: 'rarely' },
          },
        },
        computed: {
          dealwith_money: gross,
          paid_money: line =>
            difference(
              sum(gross(line), line.bonus_money),
              line.insure_money,
              line.mantax_money,
              line.borrow_money,
              line.withhold_money,
            ),
        },
        totals: {
          total_overtime_money: 'overtime_money',
          total_perf_money: 'perf_money',
          total_bonus_money: 'bonus_money',
          total_insure_money: 'insure_money',
          total_mantax_money: 'mantax_money',
          total_borrow_money: 'borrow_money',
          total_withhold_money: 'withhold_money',
          total_dealwith_money: 'dealwith_money',
          total_paid_money: 'paid_money',
        },
      },
    },
  },

  detail: {
    blocks: sheet => [
      {
        title: '金额合计',
        rows: {
          ...Object.fromEntries(
            Object.entries(salaryTotals).map(([label, total]) => [label, yuan(sheet[total])]),
          ),
          登记总人数: sheet.register_man_num,
        },
      },
    ],
    tables: {
      salary_item: {
        title: '工资明细',
        columns,
        popup: {
          员工名称: 'username',
          公司名称: 'firm_name',
          部门名称: 'department_name',
          工资标准: 'salary_explain',
          基本工资: line => yuan(line.base_pay_money),
          出勤天数: line => `${line.work_days}天`,
          加班费: line => yuan(line.overtime_money),
          绩效: line => yuan(line.perf_money),
          奖金: line => yuan(line.bonus_money),
          保险: line => yuan(line.insure_money),
          个税扣除: line => yuan(line.mantax_money),
          借款: line => yuan(line.borrow_money),
          扣款: line => yuan(line.withhold_money),
          应发工资: line => yuan(line.dealwith_money),
          实发工资: line => yuan(line.paid_money),
          备注: 'remark',
        },
      },
    },
  },
})

interface Payslip extends SalaryLine, Pick<SalarySheet, 'grant_time' | 'salary_year' | 'salary_month'> {
  is_confirm: number
}

export const payslip = defineRecord<Payslip & SalarySheet>({
  marking: 'salary_slip',
  name: '工资条确认',
  api: '/oawork/staff_salary',
  calls: { look: 'salary' },
  right: 'personnel/payroll',
  titles: { detail: '工资条确认' },

  detail: {
    applicant: false,
    edits: false,
    fields: {
      grant_time: { title: '计划发放日期' },
      salary_year: { title: '工资年份' },
      salary_month: { title: '工资月份' },
      overtime_money: { title: '加班费' },
      perf_money: { title: '绩效' },
      bonus_money: { title: '奖金' },
      insure_money: { title: '保险' },
      mantax_money: { title: '个税扣除' },
      borrow_money: { title: '借款' },
      withhold_money: { title: '扣款' },
      dealwith_money: { title: '应发' },
      paid_money: { title: '实发' },
      is_confirm: { title: '是否确认', options: optionsOf(['未确认', '已确认']) },
    },
    buttons: [
      {
        text: '确认无误',
        color: '#95d475',
        when: slip => !slip.is_confirm,
        asks: { url: '/oawork/staff_salary/confirm', method: 'GET', title: '', done: '确认成功!' },
      },
    ],
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed } from '@/records/family'
import { grantStatusLabels, optionsOf, yesNoLabels } from '@/utils/labels'
import { yuan } from '@/utils/money'

interface SalaryLine {
  username: string
  firm_name: string
  department_name: string
  salary_explain: string
  work_days: Amount
  base_pay_money: Amount
  overtime_money: Amount
  perf_money: Amount
  bonus_money: Amount
  insure_money: Amount
  mantax_money: Amount
  borrow_money: Amount
  withhold_money: Amount
  dealwith_money: Amount
  paid_money: Amount
  remark: string
}
interface SalarySheet extends Filed {
  need_confirm: number
  grant_status: number
  salary_item: SalaryLine[]
}

export default defineRecord<SalarySheet>({
  marking: 'staff_salary',
  name: '工资表登记',
  api: '/oawork/staff_salary',
  right: 'personnel/payroll',
  pages: { detail: 'examine-detail' },
  fields: {
    need_confirm: { options: optionsOf(yesNoLabels) },
    grant_status: { options: optionsOf(grantStatusLabels) },
  },
  detail: {
    below: () => import('./staffSalary/Totals.vue'),
    tables: {
      salary_item: {
        title: '工资明细',
        columns: {
          员工名称: 'username',
          实发工资: 'paid_money',
          公司名称: 'firm_name',
          部门名称: 'department_name',
        },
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

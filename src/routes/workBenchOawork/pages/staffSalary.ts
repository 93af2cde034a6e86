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
type Total = 'overtime' | 'perf' | 'bonus' | 'insure' | 'mantax' | 'borrow' | 'withhold' | 'dealwith' | 'paid'
interface SalarySheet extends Filed, Record<`total_${Total}_money`, Amount> {
  register_man_num: number
  need_confirm: number
  grant_status: number
  salary_item: SalaryLine[]
}

export default defineRecord<SalarySheet>({
  marking: 'staff_salary',
  name: '工资表登记',
  api: '/oawork/staff_salary',
  right: 'personnel/payroll',

  fields: {
    need_confirm: { options: optionsOf(yesNoLabels) },
    grant_status: { options: optionsOf(grantStatusLabels) },
  },

  detail: {
    blocks: sheet => [
      {
        title: '金额合计',
        rows: {
          加班费合计: yuan(sheet.total_overtime_money),
          绩效合计: yuan(sheet.total_perf_money),
          奖金合计: yuan(sheet.total_bonus_money),
          保险合计: yuan(sheet.total_insure_money),
          个税扣除合计: yuan(sheet.total_mantax_money),
          借款合计: yuan(sheet.total_borrow_money),
          扣款合计: yuan(sheet.total_withhold_money),
          应发合计: yuan(sheet.total_dealwith_money),
          实发合计: yuan(sheet.total_paid_money),
          登记总人数: sheet.register_man_num,
        },
      },
    ],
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

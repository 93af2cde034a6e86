import type { PageEntry } from '@/records/defineEntries'
import { defineRecord } from '@/records/defineRecord'
import { company, type Id } from '@/records/record'
import { ownFields } from '@/records/shown/pageFields'
import { optionsOf } from '@/utils/labels'
import { money } from '@/utils/money'
import { type SalarySheet, salaryTotals, sheetFields } from '../../salary'
import { withoutNotified } from '../notified'

const api = '/oawork/staff_salary'

/** The approved salary sheets, for payment by finance. */
export default defineRecord<SalarySheet>({
  marking: 'salary_clearing',
  name: '工资结算',
  api,
  right: 'financeManagement/pay/salaryClearing',

  given: () => ({ filter: { approve_status: 99 } }),
  fields: sheetFields,

  card: {
    title: sheet =>
      `${sheet.salary_year}-${sheet.salary_month}_${money(sheet.total_paid_money)}元_发薪人数-${sheet.register_man_num}人`,
    rows: [
      {
        '工资年-月': sheet => `${sheet.salary_year} - ${sheet.salary_month}`,
        加班费合计: 'total_overtime_money',
      },
      { 保险合计: 'total_insure_money', 借款合计: 'total_borrow_money' },
      { 扣款合计: 'total_withhold_money', 奖金合计: 'total_bonus_money' },
      { 计划发放日期: 'grant_time', 登记人: 'creator_name' },
      { 发放状态: 'grant_status', 登记时间: 'createtime' },
      { 所属公司: company },
    ],
  },

  list: {
    deletes: 'none',
    readOnly: true,
    opens: ({ id }) => [
      'workFinance/pages/salaryClearing/look',
      { marking: 'staff_salary', id, title: '工资结算详情' },
    ],
  },

  detail: {
    fields: async () => [
      ...(await withoutNotified('staff_salary')()),
      ...ownFields({ pay_attachment_id: { title: '结算附件', kind: 'CustomFileUpload' } }),
    ],
    inserts: {
      99: {
        ...salaryTotals,
        登记总人数: 'register_man_num',
        实际发放日期: 'pay_time',
        款项类型: 'funds_type',
        支付方式: 'pay_type',
        支付账户: 'firm_account',
      },
    },
    tables: {
      salary_item: {
        title: '工资明细',
        columns: {
          姓名: 'username',
          部门: 'department_name',
          工资标准: 'salary_explain',
          基本工资: 'base_pay_money',
          出勤天数: 'work_days',
          加班费: 'overtime_money',
          绩效: 'perf_money',
          奖金: 'bonus_money',
          保险: 'insure_money',
          个税扣除: 'mantax_money',
          借款: 'borrow_money',
          扣款: 'withhold_money',
          应发工资: 'dealwith_money',
          实发工资: 'paid_money',
          备注: 'remark',
        },
      },
    },
    buttons: [
      {
        text: '工资结算',
        right: 'financeManagement/pay/salaryClearing/pay',
        when: sheet => !sheet.grant_status,
        opens: 'workFinance/pages/salaryClearing/form',
      },
    ],
  },
})

interface Payout extends SalarySheet {
  type: Id
}

/** Pays the wages of a sheet. */
export const payout: PageEntry<Payout> = {
  title: '工资结算',
  url: `${api}/pay`,
  starts: { api },
  fields: {
    type: {
      title: '发放状态',
      kind: 'radio',
      options: optionsOf({ 1: '未发放', 2: '已发放' }),
      value: '2',
      fixed: true,
    },
    pay_time: { title: '发放时间', kind: 'datePicker', required: true },
    funds_type: { title: '款项类型', from: 'other_exp_subject' },
    pay_type: { title: '支付方式', from: 'pay_type' },
    firm_account: { title: '支付账户', from: 'account' },
    pay_attachment_id: { title: '结算附件', kind: 'CustomFileUpload' },
  },
}

import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import { type Amount, company, type Filed } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { today } from '@/utils/dates'
import { accountLockLabels, accountTypeLabels, enableStatusLabels, labelOf, optionsOf } from '@/utils/labels'
import { difference, sum } from '@/utils/money'

interface StatusChange {
  original_status: number
  change_status: number
  change_time: string
  change_remake: string
}
interface Account extends Filed, StatusChange {
  name: string
  type: number
  bank: string
  bank_account: string
  start_money: Amount
  start_time: string
  status: number
  income: Amount
  expend: Amount
  remark: string
  attachment_id: string
  record_list: (StatusChange & Pick<Filed, 'firm_name' | 'department_name' | 'creator_name'>)[]
}

const fields: OwnFields<Account> = {
  type: { title: '账户类型', kind: 'radio', required: true, value: '1' },
  name: { title: '账户名称', required: true },
  bank: { title: '开户行', required: true },
  bank_account: { title: '账户', required: true },
  start_money: { title: '期初金额(元)', kind: 'inputNumber', required: true, value: '0', signed: true },
  start_time: { title: '期初时间', kind: 'datePicker', required: true },
  status: { title: '账户状态', kind: 'radio', required: true, value: '1' },
  remark: { title: '备注', kind: 'textarea' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
}

const lockOptions = optionsOf(accountLockLabels)
const lockOf = (status: number) => labelOf(accountLockLabels, status)

export default defineRecord<Account>({
  marking: 'firm_account',
  name: '资金账户',
  api: '/finance/account',
  right: 'financeManagement/account',

  fields: {
    type: { options: optionsOf(accountTypeLabels) },
    status: { options: optionsOf(enableStatusLabels) },
  },

  card: {
    title: ({ name, bank, bank_account }) => [name, bank, bank_account].filter(Boolean).join('_'),
    badge: approvalBadge,
    rows: [
      { 账户类型: 'type', 账户状态: 'status' },
      { 期初金额: account => sum(account.start_money), 期初日期: 'start_time' },
      { 收入总额: account => sum(account.income), 支出总额: account => sum(account.expend) },
      { 当前余额: account => difference(account.income, account.expend) },
      { 所属公司: company },
      { 添加日期: 'createtime' },
    ],
  },

  form: { fields },

  detail: {
    fields: {
      ...fields,
      status: { title: '账户状态', shows: account => lockOf(account.status) },
    },
    tables: {
      record_list: {
        title: '状态变更记录',
        columns: {
          变更日期: 'change_time',
          变更原因: 'change_remake',
          变更前状态: change => lockOf(change.original_status),
          变更后状态: change => lockOf(change.change_status),
          所属公司: 'firm_name',
          所属部门: 'department_name',
          变更操作人: 'creator_name',
        },
      },
    },
    buttons: [
      {
        text: '状态变更',
        asks: {
          url: '/finance/account/change',
          fields: {
            original_status: {
              title: '变更前',
              kind: 'select',
              required: true,
              fixed: true,
              options: lockOptions,
              value: account => account.status,
            },
            change_status: {
              title: '变更后',
              kind: 'select',
              required: true,
              options: lockOptions,
              value: account => account.status,
            },
            change_time: {
              title: '状态变更日期',
              kind: 'datePicker',
              required: true,
              value: today,
            },
            change_remake: { title: '变更备注', kind: 'textarea', maxlength: 2000 },
          },
          sends: (account, { original_status: _, ...change }) => ({ firm_account: account.id, ...change }),
          done: '变更成功',
        },
      },
    ],
  },
})

import type { Field } from '@/records/fields'
import type { Lines } from '@/records/lines'
import type { Amount } from '@/records/record'
import type { Payable } from './payments'

/* Expenses of staff, for the company or for a project, that are reimbursed. */

interface Expense {
  content: string
  the_money: Amount
  moeny_desc: string
  happen_time: string
  remark: string
}
export interface Claim extends Payable {
  reimburse_list: Expense[]
}

export const claimant: Field<Claim> = { from: 'staff', self: true }

export const expenses: Lines<Claim, Expense> = {
  title: '报销明细',
  columns: {
    报销内容: 'content',
    '金额(元)': 'the_money',
    费用描述: 'moeny_desc',
    发生日期: 'happen_time',
    备注: 'remark',
  },
  add: [
    {
      text: '添加一行',
      row: () => ({ content: '', the_money: 0, moeny_desc: '', happen_time: '', remark: '' }),
      opens: true,
    },
  ],
  editor: {
    checks: true,
    removes: 'at once',
    fields: {
      content: { title: '报销内容', required: true },
      the_money: {
        title: '金额(元)',
        kind: 'inputNumber',
        required: true,
        signed: 'rarely',
        placeholder: '请输入金额',
      },
      moeny_desc: { title: '费用描述' },
      happen_time: {
        title: '发生日期',
        kind: 'datePicker',
        required: true,
        placeholder: '请选择发生日期',
      },
      remark: { title: '备注' },
    },
  },
}

import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import type { Lines } from '@/records/lines'
import type { Amount, Filed, Id, Rows } from '@/records/record'
import { siteBadge } from '@/records/states'
import { labelOf, optionsOf } from '@/utils/labels'
import { sum } from '@/utils/money'
import { labourRanges } from '../../searchedDates'
import { addWorkers, type OfWorkers, workersFields } from '../workers'

interface Request extends OfWorkers {
  payment_theme: string
  lead_money: Amount
  apply_money: Amount
  /** The open amount. */
  money: Amount
  paid_lead_money: Amount
  paid_status: number
  item: Wage[]
  pay_item: Payment[]
}
/** The wage requested for a worker, with the totals earned and paid so far. */
interface Wage {
  roster_id: Id
  worker_name: Id
  id_number: Id
  type_name: Id
  team_name: Id
  bank_number: Id
  bank_name: Id
  total_wage: Amount
  paid_money: Amount
  residue_wage: Amount
  apply_wage: Amount
  remark: string
}

const workerWith = (team: string): Rows<Wage> => ({
  姓名: 'worker_name',
  身份证号: 'id_number',
  工种: 'type_name',
  [team]: 'team_name',
  银行卡号: 'bank_number',
  开户行: 'bank_name',
})

const api = '/labourservice/payment'
const right = 'labourService/manage/payment'
const payers = ['公司支付', '供应商支付']

export const request = defineRecord<Request>({
  marking: 'labour_payment',
  name: '劳务付款',
  api,
  right,
  titles: { list: '劳务付款' },

  fields: {
    ...labourRanges,
    ...workersFields,
    project_id: { from: 'project', clears: ['item'] },
    supplier: {
      from: 'supplier',
      shows: ({ supplier, supplier_name }) => (supplier ? supplier_name : undefined),
    },
    lead_money: { kind: 'inputNumber' },
    team_id: { from: 'team', shows: ({ team_id, team_name }) => (team_id ? team_name : undefined) },
  },
  rules: ({ team_id }) => ({ lead_money: team_id ? undefined : 'fixed' }),

  card: {
    title: 'payment_theme',
    badge: siteBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 供应商: 'supplier' },
      { 班组: 'team_id' },
      { '申请金额(元)': 'apply_money', '带班付款(元)': 'lead_money' },
      { '工人付款(元)': 'total_wage_money', '已支付(元)': 'paid_lead_money' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: {
    computed: { apply_money: ({ total_wage_money, lead_money }) => sum(total_wage_money, lead_money) },
    lines: {
      item: {
        title: '工人付款明细',
        key: 'roster_id',
        live: true,
        columns: {
          ...workerWith('班组'),
          '累计工资(元)【含加班】': 'total_wage',
          '已付金额(元)': 'paid_money',
          '剩余待付工资(元)': 'residue_wage',
          '本次付款申请金额(元)': 'apply_wage',
          备注: 'remark',
        },
        add: addWorkers(worker => ({
          roster_id: worker.id,
          worker_name: worker.worker_name,
          id_number: worker.id_number,
          type_name: worker.type_name,
          team_name: worker.team_name,
          bank_number: worker.bank_number,
          bank_name: worker.bank_name,
          total_wage: worker.total_wage,
          paid_money: worker.total_money,
          residue_wage: worker.residue_wage,
          apply_wage: 0,
          remark: '',
        })),
        editor: {
          title: '付款明细',
          fields: {
            worker_name: { title: '工人', kind: 'disabledInput' },
            apply_wage: { title: '本次付款申请金额(元)', kind: 'inputNumber' },
            remark: { title: '备注', kind: 'textarea', maxlength: 2000, placeholder: '请输入' },
          },
        },
        totals: { total_wage_money: 'apply_wage' },
      },
    },
  },

  detail: {
    tables: {
      pay_item: {
        title: '支付明细',
        columns: {
          支付单位: ({ pay_btype }) => labelOf(payers, pay_btype),
          款项类型: 'funds_type_name',
          '本次支付(元)': 'pay_money',
          '本次工人(元)': 'pay_wage_money',
          '本次带班(元)': 'pay_lead_money',
          支付日期: 'pay_time',
          支付方式: 'pay_type_name',
          支付账户: 'firm_account_name',
        },
        actions: [
          {
            text: '编辑',
            opens: 'workBenchLabourservice/pages/payment/pay_form',
            query: ({ id }, request) => ({ id, payment_id: request.id }),
          },
          { text: '查看', opens: 'workBenchLabourservice/pages/payment/pay_look' },
          {
            text: '删除',
            color: '#f56c6c',
            asks: { url: `${api}/pay/del`, method: 'GET' },
          },
        ],
      },
    },
    buttons: [
      {
        text: '支付',
        right: `${right}/add`,
        when: ({ approve_status, paid_status }) => approve_status === 99 && paid_status !== 2,
        opens: 'workBenchLabourservice/pages/payment/pay_form',
        query: ({ id }) => ({ payment_id: id }),
      },
    ],
  },
})

interface Payment extends Filed {
  payment_id: Id
  /** The open amount when the form was filled in. The server refuses a payment if it has changed meanwhile. */
  money: Amount
  pay_btype: Id
  funds_type: Id
  funds_type_name: string
  pay_type: Id
  pay_type_name: string
  firm_account: Id
  firm_account_name: string
  pay_time: string
  pay_money: string
  pay_lead_money: Amount
  pay_wage_money: string
  attachment_id: string
  item: Paid[]
}
interface Paid extends Wage {
  this_paid_money: Amount
}

const fields: OwnFields<Payment> = {
  pay_btype: {
    title: '支付单位',
    kind: 'radio',
    required: true,
    value: '0',
    options: optionsOf(payers, String),
  },
  funds_type: { title: '款项类型', required: true, from: 'funds_type' },
  pay_type: { title: '支付方式', required: true, from: 'pay_type' },
  firm_account: { title: '支付账户', required: true, from: 'account' },
  pay_time: { title: '支付日期', kind: 'datePicker', required: true },
  pay_money: { title: '本次付款(元)', kind: 'disabledInput', required: true },
  pay_lead_money: { title: '本次带班(元)', kind: 'inputNumber', required: true, value: '0' },
  pay_wage_money: { title: '本次工人(元)', kind: 'disabledInput', required: true },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
  money: { title: '未支付金额', kind: 'disabledInput' },
}

const paidColumnsWith = (team: string): Rows<Paid> => ({
  ...workerWith(team),
  '本次付款申请金额(元)': 'apply_wage',
  '已付金额(元)': 'paid_money',
  '剩余待付工资(元)': 'residue_wage',
  '本次支付金额(元)': 'this_paid_money',
})
const lines: Lines<Payment, Paid> = {
  title: '工人付款明细',
  live: true,
  columns: { ...paidColumnsWith('班组'), 备注: 'remark' },
  editor: {
    title: '付款明细',
    fields: {
      worker_name: { title: '工人', kind: 'disabledInput' },
      this_paid_money: { title: '本次支付金额(元)', kind: 'inputNumber' },
      remark: { title: '备注', kind: 'textarea', maxlength: 2000, placeholder: '请输入' },
    },
  },
  totals: { pay_wage_money: 'this_paid_money' },
}

/** A payment for an approved request. A request can have several. */
export const payment = defineRecord<Payment>({
  name: '劳务付款支付',
  api: `${api}/pay`,
  calls: { deletes: 'path' },
  right,
  titles: { detail: '劳务付款支付查看' },
  pages: { form: 'pay_form', detail: 'pay_look' },
  given: ({ payment_id }) => ({ body: { payment_id, approve_status: 0 } }),
  rules: () => ({ money: 'hidden' }),

  form: {
    closes: true,
    fields,
    starts: {
      api,
      by: 'payment_id',
      values: ({ item = [], money }: Request) => ({
        item: item.map(line => ({ ...line, this_paid_money: 0 })),
        money,
      }),
    },
    computed: {
      pay_money: ({ pay_wage_money, pay_lead_money }) => sum(pay_wage_money, pay_lead_money),
      // Don't send the open amount to servers that don't provide it.
      money: ({ money }) => money || undefined,
    },
    lines: { item: lines },
  },

  detail: {
    applicant: false,
    tables: { item: { title: '支付明细', optional: true, columns: paidColumnsWith('所在班组') } },
    edits: ({ payment_id }) => ({ payment_id }),
  },
})

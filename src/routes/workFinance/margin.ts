import type { Action } from '@/records/actions'
import { defineRecord } from '@/records/defineRecord'
import type { Block, Family } from '@/records/family'
import type { Field, Fields } from '@/records/fields'
import { type Amount, type Attachment, company, type Filed, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { marginPayStatusLabels, optionsOf } from '@/utils/labels'

/** A deposit for a tender (`margin_type` 1) or a project (2), paid by the company or covered by a bank's letter. */
interface Margin extends Filed {
  title: string
  margin_type: number
  funds_type: Id
  funds_type_name: string
  project_id: Id
  payer_unit: Id
  payer_name: string
  pay_type: Id
  margin_money: Amount
  /** The deposit or letter fee that the company has received for it. */
  join_margin: Id
  status: number
  pay_time: string
  return_time: string
  plan_return_time: string
  pay_list?: Movement[]
  return_list?: Movement[]
}
export interface Movement {
  funds_type_name: string
  firm_account_name: string
  pay_time: string
  remark: string
  attachment_list: Attachment[]
}

const isOfProject = ({ margin_type }: Pick<Margin, 'margin_type'>) => Number(margin_type) === 2

/** Offers projects or tenders, depending on the type. A search without a type offers projects. */
export const marginProject: Field<Pick<Margin, 'margin_type'>> = {
  from: (margin, searched) =>
    isOfProject(margin) || (searched && !margin.margin_type) ? 'project' : 'tender_project',
}

export const movement =
  (title: string) =>
  (entry: Movement): Block => ({
    title,
    rows: {
      款项类型: entry.funds_type_name,
      支付资金账户: entry.firm_account_name,
      支付日期: entry.pay_time,
      备注: entry.remark,
      支付附件: entry.attachment_list,
    },
  })

/** The button that pays a deposit (`status` 0) or registers its return (1), if the deposit has this status. */
export const move = (text: string, status: number, name: string) =>
  ({
    text,
    right: 'financeManagement/pay/billsPay/add',
    when: margin => Boolean(margin.btn?.is_pay) && (margin.status || 0) === status,
    opens: status ? 'workFinance/pages/marginPay/returnForm' : 'workFinance/pages/marginPay/playForm',
    query: ({ id }) => ({ id, navTitle: `${name}${text}` }),
  }) satisfies Action<Pick<Margin, 'id' | 'btn' | 'status'>>

interface Own extends Pick<Family<Margin>, 'marking' | 'name' | 'api' | 'right'> {
  noun: string
  kinds: { 1: string; 2: string }
  fields: Fields<Margin>
}

export const defineMargin = ({ noun, kinds, fields, ...own }: Own) =>
  defineRecord<Margin>({
    ...own,

    given({ navTitle, marginType, id }) {
      const margin_type = navTitle === kinds[2] || marginType === '2' ? 2 : 1
      return {
        titles: { list: kinds[margin_type] },
        filter: { margin_type },
        adds: { marginType: margin_type },
        values: id ? {} : { margin_type },
      }
    },

    fields: {
      margin_type: { options: optionsOf(kinds), fixed: true },
      project_id: { ...marginProject, clears: ['join_margin'] },
      pay_type: { from: 'pay_type' },
      status: { options: optionsOf(marginPayStatusLabels) },
      ...fields,
    },

    rules: margin => ({ funds_type: isOfProject(margin) ? undefined : 'hidden' }),

    card: {
      title: 'title',
      badge: approvalBadge,
      rows: [
        { [`${noun}类别`]: 'margin_type', [`${noun}类型`]: margin => margin.funds_type_name || undefined },
        { 项目名称: 'project_id' },
        { 支付方式: 'pay_type', 支付状态: 'status' },
        { 支付日期: 'pay_time', 退回时间: 'return_time' },
        { 申请人: 'creator_name', 预计退回日期: 'plan_return_time' },
        { 所属公司: company },
        { 申请日期: 'createtime' },
      ],
    },

    form: { title: ['project_id', 'payer_name', 'margin_money'] },

    detail: {
      edits: ({ margin_type }) => ({ marginType: margin_type }),
      blocks: ({ pay_list = [], return_list = [] }) => [
        ...pay_list.map(movement('支付信息')),
        ...return_list.map(movement('退回信息')),
      ],
      buttons: [move('支付', 0, own.name), move('退回', 1, own.name)],
    },
  })

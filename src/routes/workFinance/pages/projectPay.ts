import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { sourceBillsTypeOptions } from '@/utils/labels'
import { difference } from '@/utils/money'
import { ofContract } from '../contracts'
import { type Payable, payableFields, payButtons, unpaid } from '../payments'

interface ProjectPay extends Payable {
  project_id: Id
  contract_id: Id
  contract_money: Amount
  payer_unit_name: string
  /** The type and the id of the bill that is paid. */
  source_bills_type: Id
  source_bills_id: Id
  supplier: Id
}

const bills = [
  undefined,
  'subletting_progress',
  'subletting_labour',
  'lease_clearing',
  'lease_temporary',
  'material_clearing',
] as const
const billOf = ({ source_bills_type }: ProjectPay) => bills[Number(source_bills_type)]
const nothing = () => 0

export default defineRecord<ProjectPay>({
  marking: 'project_pay',
  name: '项目付款',
  api: '/finance/project_pay',
  right: 'financeManagement/pay/projectPay',

  given: ofContract,
  computed: { money: unpaid },

  fields: {
    ...payableFields,
    project_id: {
      from: 'project',
      fills: { contract_id: () => '', contract_money: nothing, paid_money: nothing, money: nothing },
    },
    contract_id: {
      from: 'procurement_contract',
      // In a new record, `money` is the open amount of the contract; once saved, that of the application.
      fills: {
        project_id: 'project_id',
        contract_money: 'contract_money',
        paid_money: 'payment_amount',
        money: contract => difference(contract.contract_money_alter, contract.payment_amount),
      },
    },
    contract_money: { value: 0 },
    paid_money: { value: 0 },
    money: { value: 0 },
    payer_unit: { from: 'payer' },
    pay_money: { kind: 'inputNumber' },
    source_bills_type: { options: sourceBillsTypeOptions },
    source_bills_id: {
      from: billOf,
      needs: { project_id: '请先选择项目', source_bills_type: '请先选择源单类型' },
      query: ({ project_id }) => ({ project_id }),
      fills: { supplier: 'supplier' },
    },
    funds_type: { from: 'funds_type' },
  },

  card: {
    title: 'title',
    badge: approvalBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 合同名称: 'contract_id' },
      { 支付方式: 'pay_type', 已支付金额: 'paid_money' },
      { 支付状态: 'pay_status', 未支付金额: 'money' },
      { 付款对象: 'payer_unit_name' },
      { 最后支付日期: 'last_pay_time', 申请人: 'creator_name' },
      { 所属公司: company },
      { 申请日期: 'createtime' },
    ],
  },

  form: {
    inserts: { 10: { 采购合同金额: 'contract_money', 已支付金额: 'paid_money', 未支付金额: 'money' } },
    title: ['project_id', 'pay_money'],
  },

  detail: {
    inserts: {
      6: { 采购合同金额: 'contract_money' },
      10: { 已支付金额: 'paid_money', 未支付金额: 'money' },
      11: { 支付状态: 'pay_status' },
    },
    buttons: payButtons('项目付款'),
  },
})

import { defineRecord } from '@/records/defineRecord'
import { contractActions, contractCard, type ProcurementContract, procurementFields } from '../../contracts'
import { defineSupplement } from '../supplement'

const api = '/project/procurement/contract'

export const contract = defineRecord<ProcurementContract>({
  marking: 'procurement_contract',
  name: '采购合同',
  api,
  right: 'contract/procurement',
  pages: { detail: 'look' },

  fields: procurementFields,
  card: contractCard({ 合同属性: 'contract_nature' }),

  list: {
    actions: contractActions(api, '我方签订人', {
      text: '合同变更',
      opens: 'workBenchProject/pages/procurement/alter',
    }),
  },

  form: { approval: 'always' },
  detail: {
    amounts: {
      '合同金额(元)': 'contract_money',
      '补充协议金额(元)': 'money_alter',
      '已付款申请(元)': 'payment_amount_apply',
      '已付款金额(元)': 'payment_amount',
      '已收票金额(元)': 'open_invoice_money',
      '合同变更金额(元)': 'contract_money_alter',
    },
  },
})

export const alteration = defineSupplement({
  marking: 'procurement_contract_alter',
  name: '采购合同变更合同',
  api: '/project/procurement/contract/alter',
  right: 'contract/procurement/alter',
  titles: { list: '合同变更列表', form: '变更合同', approval: '采购合同' },
  pages: { list: 'alter', form: 'alter-form' },
  contract: 'procurement_contract',
  prefix: 'alter',
  labels: {
    name: '合同变更名称',
    money: '本次合同变更金额(元)',
    operator: '签订人',
    content: '合同变更内容',
  },
})

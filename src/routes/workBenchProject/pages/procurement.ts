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
  detail: { top: () => import('./procurement/Amounts.vue') },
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

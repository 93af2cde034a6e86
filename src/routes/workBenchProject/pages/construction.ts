import { defineRecord } from '@/records/defineRecord'
import type { Id } from '@/records/family'
import { optionsOf, signStatusOptions } from '@/utils/labels'
import { type Contract, contractActions, contractCard } from '../contracts'
import { defineSupplement } from '../supplement'

export interface ConstructionContract extends Contract {
  partya_unit: Id
  duration: string
}

const api = '/project/construction/contract'

export const contract = defineRecord<ConstructionContract>({
  marking: 'construction_contract',
  name: '施工合同',
  api,
  right: 'contract/construction',
  titles: { detail: '施工合同查看' },

  fields: {
    project_id: {
      from: 'project',
      query: () => ({ build_pact_sign: '0' }),
      fills: { contract_money: 'project_money', duration: 'duration', partya_unit: 'owner_unit' },
      fixed: 'edit',
    },
    partya_unit: { from: 'owner' },
    contract_type: { options: optionsOf({ 1: '总包合同', 2: '分包合同' }) },
    signer_status: { options: signStatusOptions },
  },

  card: contractCard({ 合同类型: 'contract_type' }),

  list: {
    range: ['reach_time_start', 'reach_time_end'],
    actions: contractActions(api, '乙方签订人', {
      text: '协议补充',
      opens: 'workBenchProject/pages/construction/replenish',
    }),
  },

  detail: { top: () => import('./construction/Amounts.vue') },
})

export const supplement = defineSupplement({
  marking: 'construction_contract_replenish',
  prefix: 'replenish',
  contract: 'construction_contract',
  api: '/project/construction/contract/replenish',
  right: 'contract/construction/replenish',
  name: '施工合同协议补充',
  titles: {
    list: '协议补充合同列表',
    form: '协议补充',
    approval: '施工合同',
  },
  pages: { list: 'replenish', form: 'replenish-form', detail: 'detail' },
  labels: {
    name: '补充合同名称',
    money: '本次补充合同金额(元)',
    operator: '经办人',
    content: '补充协议内容',
  },
  party: { partya_unit_name: { title: '甲方', required: true } },
})

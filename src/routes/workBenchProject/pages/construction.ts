import { contractBadge } from '@/records/badges'
import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/family'
import { optionsOf, signStatusOptions } from '@/utils/labels'
import { yuan } from '@/utils/money'
import { signing } from '../signing'
import { defineSupplement } from '../supplement'

interface Contract extends Filed {
  contract_name: string
  project_id: Id
  project_name: string
  contract_type: number
  partya_unit: Id
  contract_money: Amount
  contract_money_alter: Amount
  signer_status: number
  signer_time: string
  duration: string
}

export const contract = defineRecord<Contract>({
  marking: 'construction_contract',
  name: '施工合同',
  api: '/project/construction/contract',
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

  list: {
    range: ['reach_time_start', 'reach_time_end'],
    actions: [
      {
        text: '协议补充',
        color: '#01aa3f',
        when: contract => contract.approve_status === 99,
        opens: 'workBenchProject/pages/construction/replenish',
        query: contract => ({ projectId: contract.project_id, id: contract.id }),
      },
      signing('/project/construction/contract/signed', '乙方签订人'),
    ],
  },

  card: {
    title: 'contract_name',
    badge: contractBadge,
    tags: ['signer_status'],
    rows: [
      { 项目名称: 'project_name' },
      { 申请人: 'creator_name', 合同类型: 'contract_type' },
      { 合同金额: contract => yuan(contract.contract_money), 签订日期: 'signer_time' },
      { 变更后金额: contract => yuan(contract.contract_money_alter) },
      { 登记时间: 'createtime' },
      { 所属公司: 'firm_name' },
    ],
  },

  detail: { top: () => import('./construction/Amounts.vue') },
})

export const supplement = defineSupplement({
  marking: 'construction_contract_replenish',
  prefix: 'replenish',
  contract: 'construction_contract',
  api: '/project/construction/contract/replenish',
  right: 'contract/construction/replenish',
  titles: {
    list: '协议补充合同列表',
    form: '协议补充',
    detail: '施工合同协议补充详情',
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

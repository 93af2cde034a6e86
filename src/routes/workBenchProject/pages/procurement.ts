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
  contract_nature: number
  contract_type: number
  supplier: Id
  pay_type: Id
  contract_money: Amount
  contract_money_alter: Amount
  signer_status: number
  signer_time: string
}

export const contract = defineRecord<Contract>({
  marking: 'procurement_contract',
  name: '采购合同',
  api: '/project/procurement/contract',
  right: 'contract/procurement',

  fields: {
    project_id: { from: 'project' },
    supplier: { from: 'supplier' },
    pay_type: { from: 'pay_type' },
    contract_nature: { options: optionsOf({ 1: '总价合同', 2: '固定单价合同', 3: '定额计价合同' }) },
    contract_type: { options: optionsOf({ 1: '材料', 2: '租赁', 3: '劳务', 4: '其他', 5: '专业分包' }) },
    signer_status: { options: signStatusOptions },
  },

  list: {
    range: ['reach_time_start', 'reach_time_end'],
    actions: [
      {
        text: '合同变更',
        color: '#01aa3f',
        when: contract => contract.approve_status === 99,
        opens: 'workBenchProject/pages/procurement/alter',
        query: contract => ({ projectId: contract.project_id, id: contract.id }),
      },
      signing('/project/procurement/contract/signed', '我方签订人'),
    ],
  },

  card: {
    title: 'contract_name',
    badge: contractBadge,
    tags: ['signer_status'],
    rows: [
      { 项目名称: 'project_name' },
      { 申请人: 'creator_name', 合同属性: 'contract_nature' },
      { 合同金额: contract => yuan(contract.contract_money), 签订日期: 'signer_time' },
      { 变更后金额: contract => yuan(contract.contract_money_alter) },
      { 登记时间: 'createtime' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: { approval: 'always' },
  detail: { top: () => import('./procurement/Amounts.vue') },
})

export const alteration = defineSupplement({
  marking: 'procurement_contract_alter',
  prefix: 'alter',
  contract: 'procurement_contract',
  api: '/project/procurement/contract/alter',
  right: 'contract/procurement/alter',
  titles: {
    list: '合同变更列表',
    form: '变更合同',
    detail: '采购合同变更合同详情',
    approval: '采购合同',
  },
  pages: { list: 'alter', form: 'alter-form', detail: 'detail' },
  labels: {
    name: '合同变更名称',
    money: '本次合同变更金额(元)',
    operator: '签订人',
    content: '合同变更内容',
  },
})

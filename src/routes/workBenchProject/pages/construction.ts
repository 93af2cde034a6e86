import { defineRecord } from '@/records/defineRecord'
import type { AnyRecord } from '@/records/record'
import { sum } from '@/utils/money'
import { type ConstructionContract, constructionFields, contractActions, contractCard } from '../../contracts'
import { defineSupplement } from '../supplement'

const api = '/project/construction/contract'
/** 0.00 if the amount is missing. */
const amount = (field: string) => (contract: AnyRecord) => sum(contract[field])

export const contract = defineRecord<ConstructionContract>({
  marking: 'construction_contract',
  name: '施工合同',
  api,
  right: 'contract/construction',
  titles: { detail: '施工合同查看' },
  pages: { detail: 'look' },

  fields: constructionFields,
  card: contractCard({ 合同类型: 'contract_type' }),

  list: {
    actions: contractActions(api, '乙方签订人', {
      text: '协议补充',
      opens: 'workBenchProject/pages/construction/replenish',
    }),
  },

  detail: {
    amounts: {
      '合同金额(元)': amount('contract_money'),
      '补充协议金额(元)': amount('money_alter'),
      '签证金额(元)': amount('visa_money'),
      '已收款金额(元)': amount('receipt_money'),
      '已收票金额(元)': amount('open_invoice_money'),
      '合同变更金额(元)': amount('contract_money_alter'),
    },
  },
})

export const supplement = defineSupplement({
  marking: 'construction_contract_replenish',
  name: '施工合同协议补充',
  api: '/project/construction/contract/replenish',
  right: 'contract/construction/replenish',
  titles: { list: '协议补充合同列表', form: '协议补充', approval: '施工合同' },
  pages: { list: 'replenish', form: 'replenish-form' },
  contract: 'construction_contract',
  prefix: 'replenish',
  labels: {
    name: '补充合同名称',
    money: '本次补充合同金额(元)',
    operator: '经办人',
    content: '补充协议内容',
  },
  party: { partya_unit_name: { title: '甲方', required: true } },
})

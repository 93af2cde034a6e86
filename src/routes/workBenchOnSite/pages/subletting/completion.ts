import { defineRecord } from '@/records/defineRecord'
import type { Amount } from '@/records/record'
import { siteBadge } from '@/records/states'
import { type Claim, claimFields, claimFigures, claimRows } from '../../subletting'

interface FinalSettlement extends Claim {
  withhold_money: Amount
  penalty_money: Amount
  clearing_money: Amount
}

export default defineRecord<FinalSettlement>({
  marking: 'subletting_completion',
  name: '完工结算',
  api: '/project/subletting/completion',
  right: 'sceneMan/majorSubpackage/subpackageComplete',

  computed: claimFigures,
  fields: claimFields,

  card: {
    title: 'project_id',
    badge: siteBadge,
    rows: [
      { 关联合同: 'procurement_contract_id' },
      { 分包单位: 'supplier' },
      { '扣款(元)': 'withhold_money', '罚款(元)': 'penalty_money' },
      { '结算金额(元)': 'clearing_money', 申报日期: 'filling_time' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: { inserts: { 3: claimRows } },
})

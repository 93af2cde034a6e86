import { defineRecord } from '@/records/defineRecord'
import type { Amount } from '@/records/record'
import { siteBadge } from '@/records/states'
import { difference } from '@/utils/money'
import { type Claim, claimFields, claimFigures, claimRows } from '../../subletting'

interface ProgressClaim extends Claim {
  theme: string
  apply_money: Amount
  check_money: Amount
  yet_clearing_money_apply: Amount
}

export default defineRecord<ProgressClaim>({
  marking: 'subletting_progress',
  name: '进度款申报',
  api: '/project/subletting/progress',
  right: 'sceneMan/majorSubpackage/subpackageProgress',
  titles: { list: '分包进度款申报' },

  computed: {
    ...claimFigures,
    yet_clearing_money_apply: ({ yet_clearing_money_apply }) => yet_clearing_money_apply || 0,
  },
  fields: claimFields,

  card: {
    title: 'theme',
    badge: siteBadge,
    rows: [
      { 项目名称: 'project_id' },
      { 关联合同: 'procurement_contract_id' },
      { 分包单位: 'supplier' },
      { '本次申报金额(元)': 'apply_money', 申报日期: 'filling_time' },
      { '本次核定金额(元)': 'check_money' },
      { 登记日期: 'createtime', 申报人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  form: { inserts: { 4: claimRows } },

  detail: {
    inserts: {
      4: {
        ...claimRows,
        '剩余可申请付款金额(元)': claim =>
          difference(claim.progress_apply_money, claim.yet_clearing_money_apply),
        '已申请付款金额(元)': 'yet_clearing_money_apply',
      },
    },
  },
})

import { defineRecord } from '@/records/defineRecord'
import { type Amount, company, type Filed, type Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { sum } from '@/utils/money'

interface Transfer extends Filed {
  deploy_reasons: string
  out_account: Id
  put_account: Id
  deploy_money: Amount
  deploy_time: string
  creator: Id
}

export default defineRecord<Transfer>({
  marking: 'firm_account_deploy',
  name: '资金调拨',
  api: '/finance/account/deploy',
  right: 'financeManagement/deploy',

  fields: {
    out_account: { from: 'account' },
    put_account: { from: 'account' },
    creator: { from: 'staff' },
  },

  card: {
    title: 'deploy_reasons',
    badge: approvalBadge,
    rows: [
      { 调出账户: 'out_account' },
      { 调入账户: 'put_account' },
      { 调拨金额: transfer => sum(transfer.deploy_money), 调拨日期: 'deploy_time' },
      { 调拨人: 'creator_name' },
      { 所属公司: company },
      { 添加日期: 'createtime' },
    ],
  },
})

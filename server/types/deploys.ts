import { date, day, defineType, files, input, money, pick, refuse, remark } from '../define'
import { needAccount } from '../ledger'

/** Transfers between two accounts of the company. */
export default defineType({
  marking: 'firm_account_deploy',
  name: '资金调拨',
  api: '/finance/account/deploy',
  approval: true,
  form: [
    input('deploy_reasons', '调拨原因', { required: true }),
    pick('out_account', '调出账户', 'firm_account', { required: true }),
    pick('put_account', '调入账户', 'firm_account', { required: true }),
    money('deploy_money', '调拨金额(元)', { required: true, positive: true }),
    date('deploy_time', '调拨日期', { required: true }),
    remark(),
    files(),
  ],
  search: ['deploy_reasons', 'out_account', 'put_account', 'creator', 'firm_id', 'approve_status', 'time'],
  limits({ out_account, put_account }, call) {
    needAccount(call, out_account, '调出账户')
    needAccount(call, put_account, '调入账户')
    if (String(out_account) === String(put_account)) refuse('调出账户和调入账户不能相同')
  },
  moves: ({ deploy_money, deploy_time, out_account, put_account, ...names }) => [
    { out: deploy_money, date: deploy_time, account: out_account, party: names.put_account_name },
    { in: deploy_money, date: deploy_time, account: put_account, party: names.out_account_name },
  ],
  seeds: [
    ['上缴集团管理费', '工程款专户', '集团基本户', '2400000.00', 115, 99],
    ['拨付三期安置房农民工工资', '工程款专户', '农民工工资专户', '600000.00', 18, 99],
    ['补充日常经营资金', '工程款专户', '集团基本户', '300000.00', 1, 1],
  ].map(([deploy_reasons, out_account, put_account, deploy_money, days, approve_status]) => ({
    deploy_reasons,
    out_account,
    put_account,
    deploy_money,
    deploy_time: day(-Number(days)),
    approve_status,
  })),
})

import { definePickers, pickerOf } from '@/records/definePicker'
import { company } from '@/records/record'

export default definePickers({
  accountCom: pickerOf(() => import('../../workFinance/pages/account'), {
    title: '关联资金账户',
    // Without the balance: users don't need it to choose an account.
    card: {
      title: account => [account.name, account.bank, account.bank_account].filter(Boolean).join('_'),
      rows: [{ 账户类型: 'type', 账户状态: 'status' }, { 所属公司: company }, { 添加日期: 'createtime' }],
    },
    search: {
      firm_id: { title: '所属公司' },
      name: { title: '账户名称' },
      type: { title: '账户类型' },
    },
    filter: { approve_status: 99 },
  }),

  marginReceiveCom: pickerOf(() => import('../../workFinance/pages/marginReceive'), {
    title: '关联保证金收取',
    card: {
      rows: [
        { 保函类别: 'margin_type', 支付方式: 'pay_type' },
        { 项目名称: 'project_id' },
        { 支付状态: 'status', 到账日期: 'pay_time' },
        { 所属公司: company },
      ],
    },
    search: {
      project_id: { title: '项目名称' },
      payer_unit: { title: '付款方' },
      funds_type: { title: '款项类型' },
      title: { title: '款项摘要' },
      firm_id: { title: '所属公司' },
      creator: { title: '经办人', from: 'staff' },
      pay_type: { title: '到账方式' },
      time: { title: '到账时间', kind: 'dateRange' },
    },
    filter: { approve_status: 99 },
  }),
})

import { definePickers, picker, pickerOf } from '@/records/definePicker'
import type { Filed, Id } from '@/records/family'
import { company } from '@/records/texts'
import { marginReceiveStatusLabels, marginTypeLabels, optionsOf } from '@/utils/labels'

interface MarginReceive extends Filed {
  title: string
  creator: Id
  margin_type: number
  funds_type: Id
  pay_type: Id
  pay_type_name: string
  project_id: Id
  project_name: string
  payer_unit: Id
  status: number
  pay_time: string
}

export default definePickers({
  accountCom: pickerOf(() => import('../../workFinance/pages/account'), {
    title: '关联资金账户',
    event: 'choose-accountCom',
    shown: 'name',
    // Whoever chooses an account needn't know what is on it.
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

  marginReceiveCom: picker<MarginReceive>({
    title: '关联保证金收取',
    event: 'choose-marginReceive',
    url: '/finance/margin_receive/list',
    shown: 'title',
    card: {
      rows: [
        { 保函类别: 'margin_type', 支付方式: 'pay_type_name' },
        { 项目名称: 'project_name' },
        { 支付状态: 'status', 到账日期: 'pay_time' },
        { 所属公司: company },
      ],
    },
    fields: {
      margin_type: { options: optionsOf(marginTypeLabels) },
      status: { options: optionsOf(marginReceiveStatusLabels) },
    },
    search: {
      project_id: { title: '项目名称', from: 'project' },
      payer_unit: { title: '付款方', from: 'payer' },
      funds_type: { title: '款项类型', from: 'other_inc_subject' },
      title: { title: '款项摘要' },
      firm_id: { title: '所属公司' },
      creator: { title: '经办人', from: 'staff' },
      pay_type: { title: '到账方式', from: 'pay_type' },
      pay_time: { title: '到账时间', kind: 'dateRange' },
    },
    filter: { approve_status: 99 },
  }),
})

import {
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  input,
  money,
  needDate,
  radio,
  refuse,
  remark,
} from '../define'
import { paid, received } from '../ledger'

const states = ['禁用', '启用']

/** Hides a field from users who may choose the account, but not manage it. */
const kept = (read: (account: Data, call: Call) => unknown) => (account: Data, call: Call) =>
  account.creator === call.session.user || call.may('financeManagement/account') ? read(account, call) : ''

/** The status history of an account with a new change, and the user who made it. */
function changed({ status, record_list }: Data, change: Data, { user }: Call) {
  const { firm_name, department_name, username } = user
  const by = { firm_name, department_name, creator_name: username }
  return [...record_list, { original_status: Number(status), ...change, ...by }]
}

export default defineType({
  marking: 'firm_account',
  name: '资金账户',
  api: '/finance/account',
  approval: true,
  title: 'name',
  form: [
    radio('type', '账户类型', { 1: '个人账户', 2: '企业账户' }, { required: true, value: '1' }),
    input('name', '账户名称', { required: true }),
    input('bank', '开户行', { required: true }),
    input('bank_account', '账户', { required: true }),
    money('start_money', '期初金额(元)', { required: true, signed: true }),
    date('start_time', '期初时间', { required: true }),
    radio('status', '账户状态', states, { required: true, value: '1' }),
    remark(),
    files(),
  ],
  search: ['type', 'name', 'status', 'firm_id', 'approve_status', 'time'],
  state: { record_list: [] },
  derived: {
    start_money: kept(({ start_money }) => start_money),
    income: kept(({ id }, call) => received(call, 'account', id)),
    expend: kept(({ id }, call) => paid(call, 'account', id)),
  },
  beforeSave: (account, call, before) => {
    if (before && String(before.status) !== String(account.status))
      account.record_list = changed(
        before,
        { change_status: Number(account.status), change_time: day(), change_remake: '' },
        call,
      )
  },
  actions: {
    change: call => {
      const { firm_account, change_status, change_time, change_remake = '' } = call.body
      const account = call.record('firm_account', firm_account)
      const status = Number(change_status)
      if (!states[status]) refuse('请选择变更后的状态')
      needDate('状态变更日期', change_time)
      call.change(account, {
        status,
        record_list: changed(account, { change_status: status, change_time, change_remake }, call),
      })
    },
  },
  seeds: [
    ['集团基本户', '临江商业银行营业部', '3205016400000100', '8600000.00'],
    ['工程款专户', '临江商业银行开发区支行', '3205016400000218', '3250000.00'],
    ['农民工工资专户', '江海农村商业银行', '7066600012001208', '1800000.00'],
  ].map(([name, bank, bank_account, start_money]) => ({
    type: 2,
    name,
    bank,
    bank_account,
    start_money,
    start_time: day(-420),
    createtime: `${day(-420)} 09:30:00`,
    status: 1,
    creator: '刘婷',
  })),
})

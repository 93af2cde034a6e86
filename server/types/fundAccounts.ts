import { date, defineType, files, input, number, radio, remark } from '../define'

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
    number('start_money', '期初金额(元)', { required: true }),
    date('start_time', '期初时间', { required: true }),
    radio('status', '账户状态', ['禁用', '启用'], { required: true, value: '1' }),
    remark(),
    files(),
  ],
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
    start_time: '2026-01-01',
    status: 1,
    creator: '刘婷',
  })),
})

import {
  date,
  day,
  defineType,
  files,
  input,
  money,
  partner,
  pick,
  type RecordType,
  radio,
  remark,
} from '../define'

/* Money that partners leave with the company as a deposit, or pay for a letter. What it puts up can refer to it. */

const form = (noun: string) => [
  input('title', '款项摘要', { required: true }),
  radio('margin_type', `${noun}类别`, { 1: `投标${noun}`, 2: `项目${noun}` }, { value: '1' }),
  pick('project_id', '项目名称', ['tender_project', 'project_list'], { required: true }),
  pick('payer_unit', '付款方', partner, { required: true }),
  pick('funds_type', '款项类型', 'other_inc_subject_type'),
  pick('pay_type', '到账方式', 'pay_type'),
  pick('firm_account', '到账账户', 'firm_account', { required: true }),
  money('margin_money', '到账金额(元)', { required: true, positive: true }),
  date('pay_time', '到账日期', { required: true }),
  remark(),
  files(),
]
const moves: RecordType['moves'] = ({ margin_money, pay_time }) => ({ in: margin_money, date: pay_time })

const arrived = (days: number) => ({
  margin_type: 2,
  pay_type: '银行转账',
  firm_account: '工程款专户',
  pay_time: day(-days),
  createtime: `${day(-days)} 16:20:00`,
  creator: '刘婷',
})

const deposit = defineType({
  marking: 'margin_receive',
  name: '保证金收取',
  api: '/finance/margin_receive',
  form: form('保证金'),
  derived: { status: () => 1 },
  moves,
  seeds: [
    {
      title: '临江新城三期安置房_众匠建筑劳务有限公司_200000.00_刘婷',
      project_id: '临江新城三期安置房',
      payer_unit: '众匠建筑劳务有限公司',
      funds_type: '履约保证金收取',
      margin_money: '200000.00',
      ...arrived(110),
    },
  ],
})

const fee = defineType({
  marking: 'margin_letter_receive',
  name: '保函费收取',
  api: '/finance/letter_receive',
  form: form('保函'),
  derived: {
    status: ({ id }, call) => (call.all('margin_letter', { join_margin: id }).length ? 2 : 1),
  },
  moves,
  seeds: [
    {
      // Whoever chooses it for a letter takes over this amount.
      title: '滨河路道路提升改造_远桥工程合作有限公司_2190000.00_刘婷',
      project_id: '滨河路道路提升改造',
      payer_unit: '远桥工程合作有限公司',
      funds_type: '履约保证金收取',
      margin_money: '2190000.00',
      ...arrived(30),
    },
  ],
})

export default [deposit, fee]

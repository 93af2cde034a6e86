import {
  amount,
  type Data,
  type Declaration,
  date,
  dateRange,
  day,
  defineType,
  files,
  ids,
  input,
  money,
  needSameProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { at, move, movement } from './margins'

/* Deposits that partners leave with the company and get back, and fees that they pay for letters of guarantee. */

const isReceived = ({ approve_status }: Data) => approve_status === 99
const kind = (noun: string) =>
  radio('margin_type', `${noun}类别`, { 1: `投标${noun}`, 2: `项目${noun}` }, { required: true, value: '1' })
const project = pick('project_id', '项目名称', ['tender_project', 'project_list'], { required: true })
const arrival = [
  pick('funds_type', '款项类型', 'other_inc_subject_type', { required: true }),
  pick('pay_type', '到账方式', 'pay_type'),
  pick('firm_account', '到账账户', 'firm_account', { required: true }),
  date('pay_time', '到账日期', { required: true }),
  remark(),
  files(),
]
/** `margin_type` tells whether `project_id` is a tender (1) or a project (2). Searches without it mean a project. */
const filters: Declaration['filters'] = {
  project_id: ({ project_id, margin_type }, wanted, { body }) =>
    ids(wanted).includes(Number(project_id)) &&
    Number(margin_type) === Number(body.search_field?.margin_type || 2),
}
const search = [
  'margin_type',
  'project_id',
  'payer_unit',
  'funds_type',
  'pay_type',
  'firm_id',
  'approve_status',
  dateRange('time', '到账日期'),
]

/** Seed values of a deposit or fee that the first company received for a project. */
const given = (days: number) => ({
  margin_type: 2,
  pay_type: '银行转账',
  firm_account: '工程款专户',
  pay_time: day(-days),
  createtime: `${day(-days)} 16:20:00`,
  creator: '刘婷',
})
const leftBy = (partner: string, margin_money: string) => ({
  title: `临江新城三期安置房_${partner}_${margin_money}_刘婷`,
  project_id: '临江新城三期安置房',
  payer_unit: partner,
  margin_money,
})
const labour = leftBy('众匠建筑劳务有限公司', '200000.00')
const steel = leftBy('北川钢材贸易有限公司', '50000.00')

const deposit = defineType({
  marking: 'margin_receive',
  name: '保证金收取',
  api: '/finance/margin_receive',
  approval: true,
  title: 'title',
  form: [
    kind('保证金'),
    project,
    pick('payer_unit', '付款方', partner, { required: true }),
    money('margin_money', '到账金额(元)', { required: true, positive: true }),
    ...arrival,
  ],
  search: [select('status', '状态', { 1: '已收取', 2: '已返还' }), ...search],
  range: 'pay_time',
  filters,
  derived: {
    status(deposit, call) {
      if (!isReceived(deposit)) return 0
      const returned = call.all('margin_return', { join_margin: deposit.id, status: 1 })
      return amount(sum(returned, 'margin_money')).lt(deposit.margin_money) ? 1 : 2
    },
    /** The part for which no return has been approved yet. */
    left_money: ({ id, margin_money }, call) =>
      amount(margin_money)
        .minus(sum(call.all('margin_return', { join_margin: id, approve_status: 99 }), 'margin_money'))
        .toFixed(2),
    margin_give: ({ id }, call) =>
      call
        .all('margin_give', { join_margin: id })
        .map(({ payer_name, ...given }) => ({ ...given, payer_unit_name: payer_name })),
  },
  moves: ({ margin_money, pay_time }) => ({ in: margin_money, date: pay_time }),
  seeds: [
    { ...labour, funds_type: '履约保证金收取', ...given(110) },
    { ...steel, funds_type: '履约保证金收取', ...given(150) },
    {
      ...leftBy('安居防水材料经营部', '40000.00'),
      funds_type: '履约保证金收取',
      ...given(2),
      approve_status: 1,
    },
  ],
})

const refund = defineType({
  marking: 'margin_return',
  name: '保证金返还',
  api: '/finance/margin_return',
  approval: true,
  title: 'title',
  form: [
    pick('join_margin', '关联保证金收取', 'margin_receive', { required: true }),
    kind('保证金'),
    money('margin_money', '返还金额(元)', { required: true, positive: true }),
    project,
    pick('payer_unit', '付款对象', partner, { required: true }),
    input('bank_account', '账户/账号'),
    input('bank', '开户行'),
    pick('pay_type', '到账方式', 'pay_type', { required: true }),
    remark(),
    files(),
  ],
  search: [
    select('status', '支付状态', ['未返还', '已返还']),
    'margin_type',
    'project_id',
    'payer_unit',
    'pay_type',
    'firm_id',
    'approve_status',
    'time',
  ],
  lines: { pay_list: movement('other_exp_subject_type') },
  state: { pay_list: [] },
  derived: { status: ({ pay_list }) => Number(pay_list.length > 0) },
  buttons: { is_pay: refund => isReceived(refund) && refund.status === 0 },
  beforeSave(refund, call) {
    const received = call.find('margin_receive', refund.join_margin)
    if (!received) return
    const { margin_type, project_id, payer_unit } = received
    Object.assign(refund, { margin_type, project_id, payer_unit })
  },
  limits({ join_margin, margin_money }, call) {
    const received = call.find('margin_receive', join_margin)
    if (!received || !isReceived(received)) refuse('请选择已收取的保证金')
    if (!Number(received.left_money)) refuse('该保证金已全部返还，请选择其他保证金')
    if (amount(margin_money).gt(received.left_money))
      refuse(`返还金额不能大于剩余保证金${received.left_money}元`)
  },
  moves: ({ margin_money, pay_list }) =>
    pay_list.map((payment: Data) => ({ ...at(payment), out: margin_money })),
  actions: { pay: move('margin_return', '保证金返还', 0, 'pay_list', 'other_exp_subject_type') },
  seeds: [
    { ...steel, join_margin: steel.title, paid: 12 },
    { ...labour, join_margin: labour.title, paid: 0, margin_money: '80000.00', approve_status: 1 },
  ].map(({ paid, ...seed }) => ({
    ...seed,
    title: `${seed.project_id}_${seed.payer_unit}_${seed.margin_money}_李晓峰`,
    pay_type: '银行转账',
    margin_type: 2,
    createtime: `${day(-paid - 3)} 10:15:00`,
    pay_list: paid
      ? [
          {
            funds_type: '履约保证金缴纳',
            firm_account: '工程款专户',
            pay_time: day(-paid),
            outer_issuer: '孙浩',
          },
        ]
      : [],
  })),
})

const fee = defineType({
  marking: 'margin_letter_receive',
  name: '保函费收取',
  api: '/finance/letter_receive',
  approval: true,
  title: 'title',
  form: [
    kind('保函'),
    project,
    pick('join_margin', '关联保函', 'margin_letter'),
    pick('payer_unit', '付款方', partner, { required: true }),
    money('margin_money', '保函金额(元)', { required: true, positive: true }),
    money('procedure_money', '到账金额(元)', { required: true, positive: true }),
    ...arrival,
  ],
  search: [select('status', '状态', { 1: '已收取', 2: '已抵用' }), ...search],
  range: 'pay_time',
  filters,
  derived: {
    // 2: used for a letter. Either the fee names the letter, or an approved letter names the fee.
    status: ({ id, join_margin }, call) =>
      join_margin || call.all('margin_letter', { join_margin: id, approve_status: 99 }).length ? 2 : 1,
  },
  limits: (fee, call) => {
    const { id, join_margin } = fee
    const letter = call.find('margin_letter', join_margin)
    // The project of a letter can still change until it is approved.
    needSameProject('保函', letter, fee)
    if (letter && call.all('margin_letter', { join_margin: id, approve_status: 99 }).length)
      refuse('该笔收取已抵用其他保函')
  },
  // Only the fee arrives. `margin_money` is the amount of the letter, to help users choose the right receipt.
  moves: ({ procedure_money, pay_time }) => ({ in: procedure_money, date: pay_time }),
  seeds: [
    {
      title: '滨河路道路提升改造_远桥工程合作有限公司_2190000.00_刘婷',
      project_id: '滨河路道路提升改造',
      payer_unit: '远桥工程合作有限公司',
      funds_type: '保函费收入',
      margin_money: '2190000.00',
      procedure_money: '4380.00',
      ...given(30),
    },
    {
      title: '临江科创中心机电安装_青禾建设发展有限公司_1845000.00_刘婷',
      project_id: '临江科创中心机电安装',
      payer_unit: '青禾建设发展有限公司',
      funds_type: '保函费收入',
      margin_money: '1845000.00',
      procedure_money: '3690.00',
      ...given(1),
      approve_status: 1,
    },
  ],
})

export default [deposit, refund, fee]

import {
  type Data,
  type Declaration,
  date,
  day,
  defineType,
  type Field,
  files,
  type Guarded,
  input,
  linesOf,
  money,
  needApproved,
  needDate,
  needSameProject,
  pick,
  radio,
  refuse,
  remark,
  select,
} from '../define'
import { needAccount, needReceipt } from '../ledger'

/** The fields of a payment, and of its return, that refer to something. */
export const movement = (subjects: string) => [
  pick('funds_type', '款项类型', subjects),
  pick('firm_account', '资金账户', 'firm_account'),
  pick('outer_issuer', '经办人', 'admin_user'),
  files(),
]
const steps = ['未支付', '已支付', '已退回']
export const at = ({ firm_account, pay_time, funds_type, outer_issuer }: Data) => ({
  account: firm_account,
  date: pay_time,
  subject: funds_type,
  by: outer_issuer,
})
const noted = (days: number) => `${day(-days)} 10:10:00`
const timeOf = (movements: unknown) => linesOf(movements)[0]?.pay_time ?? ''

/** Records in `list` that the money was moved. Refused unless the record still has the given `status`. */
export const move = (
  marking: string,
  name: string,
  status: number,
  list: string,
  subjects: string,
): Guarded => [
  'financeManagement/pay/billsPay/add',
  call => {
    const { finance_margin_id, funds_type, firm_account, pay_time, invoice_time, remark, attachment_id } =
      call.body
    const record = call.record(marking, finance_margin_id)
    needApproved(record, '支付')
    if (record.status !== status) refuse(`${name}${steps[record.status]}`)
    if (!call.find(subjects, funds_type)) refuse('请选择款项类型')
    needAccount(call, firm_account, '资金账户')
    needDate('交易日期', pay_time)
    const outer_issuer = call.session.user
    call.change(record, {
      [list]: [{ funds_type, firm_account, pay_time, invoice_time, outer_issuer, remark, attachment_id }],
    })
  },
]

/** The movements for what was paid, and for what has come back. */
const moved = (money: unknown, paid: readonly Data[], returned: readonly Data[]) => [
  ...paid.map(payment => ({ ...at(payment), out: money })),
  ...returned.map(payment => ({ ...at(payment), in: money })),
]

/** Seed values of a movement that the first company's cashier recorded. */
const notes = (step?: readonly [funds_type: string, pay_time: string]) =>
  step ? [{ funds_type: step[0], pay_time: step[1], firm_account: '工程款专户', outer_issuer: '孙浩' }] : []

/**
 * A type for deposits or letters of guarantee that the company gives for a tender (1) or a project (2). Each is paid
 * and returned once.
 */
function margin(
  marking: string,
  name: string,
  noun: string,
  {
    subjects,
    own,
    moves,
    limits,
  }: { subjects: string; own: readonly Field[] } & Required<Pick<Declaration, 'moves' | 'limits'>>,
  seeds: readonly Data[],
) {
  return defineType({
    marking,
    name,
    api: `/finance/${marking}`,
    approval: true,
    title: 'title',
    form: [
      radio('margin_type', `${noun}类别`, { 1: `投标${noun}`, 2: `项目${noun}` }, { value: '1' }),
      pick('funds_type', `${noun}类型`, subjects),
      pick('project_id', '项目名称', ['tender_project', 'project_list'], { required: true }),
      input('payer_name', '收款单位', { required: true }),
      ...own,
      pick('pay_type', '支付方式', 'pay_type', { required: true }),
      date('plan_return_time', '预计退回日期'),
      remark(),
      files(),
    ],
    search: [
      'project_id',
      'payer_name',
      'funds_type',
      'pay_type',
      select('status', '支付状态', steps),
      'firm_id',
      'approve_status',
      'time',
    ],
    lines: {
      pay_list: movement('other_exp_subject_type'),
      return_list: movement('other_inc_subject_type'),
    },
    state: { pay_list: [], return_list: [] },
    derived: {
      status: ({ pay_list, return_list }) => (return_list.length ? 2 : Number(pay_list.length > 0)),
      pay_time: ({ pay_list }) => timeOf(pay_list),
      return_time: ({ return_list }) => timeOf(return_list),
    },
    moves,
    limits,
    buttons: { is_pay: ({ approve_status, status }) => approve_status === 99 && status < 2 },
    beforeSave: (values, _, before) => {
      if (before) values.margin_type = before.margin_type
      if (String(values.margin_type) !== '2') values.funds_type = ''
    },
    actions: {
      pay: move(marking, name, 0, 'pay_list', 'other_exp_subject_type'),
      return: move(marking, name, 1, 'return_list', 'other_inc_subject_type'),
    },
    seeds: seeds.map(({ paid, returned, ...seed }) => ({
      title: `${seed.project_id}_${seed.payer_name}_${seed.margin_money}_李晓峰`,
      margin_type: 2,
      pay_type: '银行转账',
      pay_list: notes(paid),
      return_list: notes(returned),
      ...seed,
    })),
  })
}

const deposit = margin(
  'margin_give',
  '保证金缴纳',
  '保证金',
  {
    subjects: 'margin_type',
    own: [
      money('margin_money', '保证金金额(元)', { required: true, positive: true }),
      pick('join_margin', '关联保证金收取', 'margin_receive'),
    ],
    limits: ({ join_margin }, call) => {
      const received = call.find('margin_receive', join_margin)
      if (received) needReceipt('关联保证金收取', received, false)
    },
    moves: ({ margin_money, pay_list, return_list }) => moved(margin_money, pay_list, return_list),
  },
  [
    {
      margin_type: 1,
      project_id: '临江高铁站前广场',
      payer_name: '临江市公共资源交易中心',
      margin_money: '500000.00',
      createtime: noted(78),
      paid: ['投标保证金缴纳', day(-75)],
      returned: ['投标保证金收取', day(-20)],
    },
    {
      margin_type: 1,
      project_id: '云溪区职业学校实训楼',
      payer_name: '临江市公共资源交易中心',
      margin_money: '500000.00',
      plan_return_time: day(40),
      approve_status: 1,
    },
    {
      project_id: '临江新城三期安置房',
      payer_name: '临江新城投资开发有限公司',
      funds_type: '履约保证金',
      margin_money: '1865000.00',
      plan_return_time: day(470),
      createtime: noted(260),
      paid: ['履约保证金缴纳', day(-258)],
    },
    {
      project_id: '澄湖公馆二标段',
      payer_name: '临江市人力资源和社会保障局',
      funds_type: '农民工工资保证金',
      margin_money: '500000.00',
      plan_return_time: day(470),
    },
    {
      project_id: '云溪河防洪堤加固',
      payer_name: '云溪区水利局',
      funds_type: '安全文明施工保证金',
      margin_money: '300000.00',
      plan_return_time: day(400),
    },
  ],
)

const letter = margin(
  'margin_letter',
  '保函开具',
  '保函',
  {
    subjects: 'backletter_type',
    own: [
      pick('join_margin', '关联保函费收取', 'margin_letter_receive'),
      money('margin_money', '保函金额(元)', { required: true, positive: true }),
      money('procedure_money', '手续费(元)', { required: true, positive: true }),
    ],
    limits: (letter, call) => {
      const receipt = call.find('margin_letter_receive', letter.join_margin)
      if (!receipt) return
      needSameProject('关联保函费收取', receipt, letter)
      needReceipt('关联保函费收取', receipt, receipt.status === 2)
    },
    // Only the fee of a letter is paid. The amount that it guarantees is never moved.
    moves: ({ procedure_money, pay_list, return_list }) => moved(procedure_money, pay_list, return_list),
  },
  [
    {
      margin_type: 1,
      project_id: '临江市人民医院住院楼扩建',
      payer_name: '临江市人民医院',
      margin_money: '600000.00',
      procedure_money: '1200.00',
      plan_return_time: day(60),
    },
    {
      project_id: '临江新城三期安置房',
      payer_name: '临江新城投资开发有限公司',
      funds_type: '履约保函',
      margin_money: '9325000.00',
      procedure_money: '18650.00',
      createtime: noted(257),
      paid: ['保函手续费', day(-255)],
    },
    {
      project_id: '滨河路道路提升改造',
      payer_name: '临江新城投资开发有限公司',
      funds_type: '预付款保函',
      margin_money: '2190000.00',
      procedure_money: '4380.00',
    },
    {
      project_id: '云溪河防洪堤加固',
      payer_name: '云溪区水利局',
      funds_type: '履约保函',
      margin_money: '1370000.00',
      procedure_money: '2740.00',
      plan_return_time: day(300),
      approve_status: 1,
    },
  ],
)

export default [deposit, letter]

import {
  amount,
  type Call,
  copied,
  type Data,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  input,
  money,
  needApproved,
  needDate,
  ofProject,
  only,
  pick,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { checkOpen, needAccount, payable } from '../ledger'

/* Advances to staff for a project. Staff repay an advance, or settle it with claims for what they have spent. */

/** The repayments of an advance, and the claims that settle a part of it. */
const repayments = (id: unknown, call: Call, more: Data = {}) =>
  call.all('imprest_refund', { imprest_id: id, ...more })
const claims = (id: unknown, call: Call, more: Data = {}) =>
  call.all('project_reimburse_pay', { source_bills_id: id, ...more })
const effective = { approve_status: 99 }

const shown = ['id', 'approve_status', 'pay_type_name', 'creator_name']
const ofRepayment = [
  ...shown,
  ...['funds_type_name', 'reach_man_name', 'refund_money', 'remark', 'reach_time'],
]
const ofClaim = [...shown, 'deduction_money', 'title', 'createtime']

/** The unsettled amount of an advance, or of several. */
export const debtOf = ({ paid_money, deduction_money, redund_money }: Data) =>
  amount(paid_money).minus(deduction_money).minus(redund_money)

/** Refuses to settle more of an advance than its holder owes. */
export function checkDebt(name: string, settled: unknown, imprest_id: unknown, call: Call) {
  const advance = call.find('imprest_apply', imprest_id) ?? refuse('请选择关联备用金申请')
  const debt = debtOf(advance)
  if (amount(settled).lte(debt)) return
  if (!Number(advance.paid_money)) refuse(`备用金「${advance.use_content}」尚未支付`)
  refuse(`${name}不能大于备用金剩余待还金额${debt.toFixed(2)}元`)
}

/**
 * Why a payment can't be reduced or deleted: more of the advance is settled than would remain paid. `less` is the
 * amount of the payment to delete.
 */
const lacking = ({ imprest_id }: Data, call: Call, less: unknown = 0) => {
  const advance = call.find('imprest_apply', imprest_id)
  return Boolean(advance && debtOf(advance).lt(amount(less))) && '支付总额不能小于已还款和已抵用的金额'
}

/** Seeds: project, subject, amount, user, and how many days ago the advance was requested. */
const advances = [
  ['滨河路道路提升改造', '临时设施', 6000, '李晓峰', 72],
  ['云溪区第二实验小学', '差旅费', 8000, '高伟', 24],
  ['临江新城三期安置房', '水电费', 3000, '李晓峰', 3],
].map(([project_id, funds_type, money, creator, days]) => ({
  use_content: `${project_id}_${Number(money).toFixed(2)}_工资卡_${creator}`,
  project_id,
  funds_type,
  apply_money: Number(money).toFixed(2),
  creator,
  days: Number(days),
}))
const [settled, partly] = advances.map(({ use_content }) => use_content)

const advance = defineType({
  marking: 'imprest_apply',
  name: '备用金申请',
  api: '/finance/imprest_apply',
  approval: true,
  title: 'use_content',
  form: [
    pick('funds_type', '款项类型', 'pro_exp_subject_type', { required: true }),
    ofProject,
    money('apply_money', '申请金额(元)', { required: true, positive: true }),
    pick('pay_type', '支付方式', 'pay_type', { required: true }),
    input('bank_account', '收款账户', { required: true }),
    input('bank', '收款账户开户行'),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    pick('creator', '借支人', 'admin_user'),
    input('use_content', '用途'),
    'funds_type',
    'pay_type',
    select('pay_status', '支付状态', ['未支付', '部分支付', '已支付']),
    select('refund_status', '还款状态', ['未还款', '部分还款', '已还款']),
    'firm_id',
    'approve_status',
    'time',
  ],
  ...payable('apply_money', {
    // The user who gets the money.
    payer_name: ({ creator_name }) => creator_name,
    pay_status: ({ approve_status, paid_money, money }) =>
      approve_status === 99 && money <= 0 ? 2 : Number(paid_money > 0),
    // Repayments count as soon as they are approved, even if the money hasn't arrived yet.
    redund_money: ({ id }, call) => sum(repayments(id, call, effective), 'refund_money'),
    deduction_money: ({ id }, call) => sum(claims(id, call, effective), 'deduction_money'),
    refund_status({ paid_money, redund_money, deduction_money }) {
      const settled = amount(redund_money).plus(deduction_money)
      return settled.isZero() ? 0 : settled.lt(paid_money) ? 1 : 2
    },
    refund_item: ({ id }, call) => repayments(id, call).map(repayment => only(repayment, ofRepayment)),
    deduction_item: ({ id }, call) => claims(id, call).map(claim => only(claim, ofClaim)),
  }),
  seeds: advances.map(({ days, ...advance }) => ({
    ...advance,
    pay_type: '银行转账',
    bank_account: '工资卡',
    createtime: `${day(-days)} 09:10:00`,
    approve_status: days > 7 ? 99 : 1,
  })),
})

const ofAdvance = fieldsOf('imprest_apply', 'imprest_id')
const payment = defineType({
  marking: 'imprest_pay',
  name: '备用金支付',
  api: '/finance/imprest_apply',
  calls: { list: 'pay_list/list', look: 'pay_look', add: 'pay_add', edit: 'pay_edit', del: 'pay_del' },
  right: 'financeManagement/pay/billsPay',
  further: [
    pick('imprest_id', '备用金申请', 'imprest_apply'),
    money('the_pay_money', '支付金额', { positive: true }),
    pick('firm_account', '支付账户', 'firm_account'),
    date('pay_time', '交易日期'),
    remark(),
  ],
  names: { imprest_id: 'title' },
  derived: {
    finance_pay_id: ({ imprest_id }) => imprest_id,
    apply_money: ofAdvance('apply_money'),
    paid_money: ofAdvance('paid_money'),
    pay_type_name: ofAdvance('pay_type_name'),
  },
  beforeSave: (payment, call, before) => {
    if (before) payment.imprest_id = before.imprest_id
    const advance = call.find('imprest_apply', payment.imprest_id)
    checkOpen(call.body, advance ?? refuse('备用金申请不存在或已删除'), before)
  },
  afterSave: (payment, call, before) => {
    const problem = before && lacking(payment, call)
    if (problem) refuse(problem)
  },
  kept: (payment, call) => lacking(payment, call, payment.the_pay_money),
  moves: ({ the_pay_money, pay_time, imprest_id }, call) => ({
    out: the_pay_money,
    date: pay_time,
    for: call.find('imprest_apply', imprest_id),
  }),
  seeds: [
    [settled, 6000, 70],
    [partly, 5000, 22],
  ].map(([imprest_id, the_pay_money, days]) => ({
    imprest_id,
    the_pay_money: Number(the_pay_money).toFixed(2),
    firm_account: '集团基本户',
    pay_time: day(-Number(days)),
    creator: '孙浩',
    createtime: `${day(-Number(days))} 15:20:00`,
  })),
})

/** The unsettled amount of the advance. It can change until the repayment is approved, and is then stored. */
const debt = copied({
  paid_money({ imprest_id }, call) {
    const advance = call.find('imprest_apply', imprest_id)
    return advance ? debtOf(advance).toFixed(2) : ''
  },
})
const repayment = defineType({
  marking: 'imprest_refund',
  name: '备用金还款',
  api: '/finance/imprest_refund',
  approval: true,
  title: 'title',
  form: [
    pick('funds_type', '款项类型', 'pro_inc_subject_type', { required: true }),
    pick('imprest_id', '关联备用金申请', 'imprest_apply', { required: true }),
    pick('project_id', '项目名称', 'project_list', { kind: 'disabledInputTitle' }),
    fixed('paid_money', '剩余待还金额'),
    money('refund_money', '还款金额(元)', { required: true, positive: true }),
    pick('pay_type', '支付方式', 'pay_type'),
    input('bank_account', '还款账户/账户'),
    input('bank', '开户行'),
    pick('firm_account', '收款账户', 'firm_account', { required: true }),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    'funds_type',
    'pay_type',
    select('reach_status', '到账状态', ['未到账', '已到账']),
    'firm_id',
    'approve_status',
    'time',
  ],
  names: { imprest_id: 'use_content' },
  refers: { reach_man: 'admin_user', reach_attachment_id: 'file' },
  state: { reach_status: 0, reach_time: '', reach_remark: '', reach_man: '', reach_attachment_id: '' },
  derived: {
    title: ({ use_content, refund_money }) => `${use_content}_还款${refund_money}`,
    project_id: ({ imprest_id, project_id }, call) =>
      call.find('imprest_apply', imprest_id)?.project_id ?? project_id,
    ...debt.derived,
  },
  approved: debt.approved,
  limits: ({ refund_money, imprest_id, firm_account }, call) => {
    checkDebt('还款金额', refund_money, imprest_id, call)
    needAccount(call, firm_account, '收款账户')
  },
  moves: ({ reach_status, refund_money, reach_time, reach_man, funds_type, imprest_id }, call) => ({
    in: reach_status ? refund_money : 0,
    date: reach_time,
    subject: funds_type,
    by: reach_man,
    for: call.find('imprest_apply', imprest_id),
  }),
  actions: {
    reach: [
      'financeManagement/imprest/imprestRefund/reach',
      call => {
        const { id, reach_time, reach_remark = '', reach_attachment_id = '' } = call.body
        const refund = call.record('imprest_refund', id)
        needApproved(refund, '确认到账')
        if (refund.reach_status) refuse('该还款已确认到账')
        needDate('到账日期', reach_time)
        const reach_man = call.session.user
        call.change(refund, { reach_status: 1, reach_time, reach_remark, reach_attachment_id, reach_man })
      },
    ],
  },
  seeds: [
    {
      funds_type: '备用金还款',
      imprest_id: settled,
      refund_money: '1500.00',
      pay_type: '银行转账',
      firm_account: '集团基本户',
      reach_status: 1,
      reach_time: day(-18),
      reach_man: '孙浩',
      createtime: `${day(-20)} 10:05:00`,
    },
    {
      funds_type: '备用金还款',
      imprest_id: settled,
      refund_money: '400.00',
      pay_type: '现金',
      firm_account: '集团基本户',
      createtime: `${day(-5)} 16:40:00`,
    },
    {
      funds_type: '备用金还款',
      imprest_id: partly,
      refund_money: '600.00',
      pay_type: '银行转账',
      firm_account: '集团基本户',
      creator: '高伟',
      createtime: `${day(-1)} 11:15:00`,
      approve_status: 1,
    },
  ],
})

export default [advance, payment, repayment]

import {
  amount,
  type Data,
  type Declaration,
  date,
  day,
  defineType,
  type Field,
  files,
  fixed,
  input,
  money,
  ofProject,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { payable } from '../ledger'
import { checkDebt } from './advances'

/* Claims of staff for what they have spent on the company or a project. */

/** A type for claims. `total` is the field with the sum of the expenses, `due` the one with the amount to pay. */
const claim = (
  total: string,
  due: string,
  { form, derived, limits, ...more }: Omit<Declaration, 'api'> & { form: readonly Field[] },
) =>
  defineType({
    api: `/finance/${more.marking}`,
    approval: true,
    title: 'title',
    form: [
      ...form,
      input('use_content', '报销说明'),
      input('bank_account', '收款账户'),
      input('bank', '收款账户开户行'),
      remark(),
      files(),
    ],
    lines: {
      reimburse_list: [
        input('content', '报销内容'),
        money('the_money', '金额(元)', { signed: true }),
        date('happen_time', '发生日期'),
      ],
    },
    search: [
      ...form.filter(({ name }) => name === 'project_id'),
      'payer_unit',
      'funds_type',
      'pay_type',
      select('pay_status', '支付状态', ['未完成支付', '已完成支付']),
      'firm_id',
      'approve_status',
      'time',
    ],
    ...payable(due, { [total]: ({ reimburse_list }) => sum(reimburse_list, 'the_money'), ...derived }),
    limits: (record, call) => {
      if (!amount(record[total]).gt(0)) refuse('报销金额必须大于0，请填写报销明细')
      limits?.(record, call)
    },
    ...more,
  })

const claimant = pick('payer_unit', '报销人', 'admin_user', { required: true })
const payType = pick('pay_type', '支付方式', 'pay_type', { required: true })

type Spent = readonly [content: string, money: string, days: number]
const expenses = (spent: readonly Spent[]) =>
  spent.map(([content, the_money, days]) => ({
    content,
    the_money,
    moeny_desc: '',
    happen_time: day(-days),
    remark: '',
  }))
/** A claim that an employee made this many days ago. */
const seed = (name: string, days: number, spent: readonly Spent[], more: Data) => {
  const total = spent.reduce((total, [, money]) => total.plus(money), amount(more.deduction_money).neg())
  return {
    title: [more.project_id, name, total.toFixed(2), name].filter(Boolean).join('_'),
    payer_unit: name,
    creator: name,
    pay_type: '银行转账',
    reimburse_list: expenses(spent),
    createtime: `${day(-days)} 11:25:00`,
    ...more,
  }
}

const firm = claim('pay_money', 'pay_money', {
  marking: 'firm_reimburse_pay',
  name: '公司费用报销',
  form: [
    claimant,
    pick('funds_type', '款项类型', 'other_exp_subject_type', { required: true }),
    payType,
    fixed('pay_money', '报销金额(元)', { value: '0.00' }),
  ],
  seeds: [
    seed(
      '郑雅文',
      18,
      [
        ['打印纸、硒鼓', '1260.00', 21],
        ['会议室桌签', '185.50', 19],
      ],
      { funds_type: '办公用品' },
    ),
    seed('黄志强', 4, [['客户接待用餐', '864.00', 6]], { funds_type: '招待费', approve_status: 1 }),
    seed('李晓峰', 2, [['标书快递', '46.00', 3]], { funds_type: '快递费', approve_status: 0 }),
  ],
})

const isOfAdvance = ({ source_bills_type }: Data) => String(source_bills_type) === '7'

const project = claim('reimburse_money', 'pay_money', {
  marking: 'project_reimburse_pay',
  name: '项目费用报销',
  form: [
    pick('funds_type', '款项类型', 'pro_exp_subject_type', { required: true }),
    payType,
    ofProject,
    claimant,
    radio('source_bills_type', '关联源单', { 0: '不关联', 7: '备用金' }, { value: '0' }),
    pick('source_bills_id', '关联备用金', 'imprest_apply'),
    money('deduction_money', '本次抵用金额(元)'),
    fixed('reimburse_money', '报销总金额(元)', { value: '0.00' }),
    fixed('pay_money', '应付金额(元)', { value: '0.00' }),
  ],
  derived: {
    pay_money: ({ reimburse_money, deduction_money }) =>
      amount(reimburse_money).minus(amount(deduction_money)).toFixed(2),
    imprest_use_content: ({ source_bills_name }) => source_bills_name,
  },
  beforeSave: claim => {
    if (!isOfAdvance(claim)) Object.assign(claim, { source_bills_id: '', deduction_money: 0 })
  },
  limits: ({ deduction_money, reimburse_money, ...claim }, call) => {
    if (!isOfAdvance(claim)) return
    const deduction = amount(deduction_money)
    if (deduction.lt(0)) refuse('抵用金额不能小于0')
    if (deduction.gt(reimburse_money)) refuse('抵用金额不能大于报销总金额')
    checkDebt('抵用金额', deduction, claim.source_bills_id, call)
  },
  seeds: [
    seed(
      '李晓峰',
      45,
      [
        ['现场围挡维修材料', '2350.00', 52],
        ['临时板房门锁更换', '1150.00', 47],
      ],
      {
        project_id: '滨河路道路提升改造',
        funds_type: '临时设施',
        source_bills_type: 7,
        source_bills_id: '滨河路道路提升改造_6000.00_工资卡_李晓峰',
        deduction_money: '3500.00',
      },
    ),
    seed('高伟', 10, [['赴省厅办理许可往返交通', '738.50', 12]], {
      project_id: '云溪区第二实验小学',
      funds_type: '差旅费',
    }),
    seed('高伟', 2, [['工地食堂水费', '512.00', 4]], {
      project_id: '临江新城三期安置房',
      funds_type: '水电费',
      approve_status: 1,
      approvals: 1,
    }),
  ],
})

export default [firm, project]

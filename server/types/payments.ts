import {
  amount,
  type Call,
  type Data,
  defineType,
  files,
  input,
  number,
  pick,
  refuse,
  remark,
  sum,
} from '../define'

/** The types whose approved records are paid out, in one or more payments. */
const applications = ['everyday_pay']
const applicationOf = (payment: Data, call: Call) => {
  const found = applications.map(marking => call.find(marking, payment.finance_pay_id))
  return found.find(Boolean) ?? refuse('付款申请不存在或已删除')
}

const paymentsOf = ({ id }: Data, call: Call) => call.all('bills_pay', { finance_pay_id: id })
const open = ({ pay_money, paid_money }: Data) => amount(pay_money).minus(amount(paid_money))

/** What every application shows of its payments, and who may pay. */
const payable = {
  derived: {
    paid_money: (pay: Data, call: Call) => sum(paymentsOf(pay, call), 'the_pay_money'),
    pay_status: (pay: Data) => Number(pay.approve_status === 99 && !open(pay).gt(0)),
    last_pay_time: (pay: Data, call: Call) =>
      paymentsOf(pay, call)
        .map(({ pay_time }) => pay_time)
        .sort()
        .at(-1) ?? '',
  },
  buttons: { is_pay: (pay: Data) => pay.approve_status === 99 && open(pay).gt(0) },
}

const everyday = defineType({
  marking: 'everyday_pay',
  name: '日常付款',
  api: '/finance/everyday_pay',
  approval: true,
  title: 'title',
  form: [
    pick('payer_unit', '付款对象', 'basicInfo_relationalCompany_list1', { required: true }),
    pick('funds_type', '款项类型', 'other_exp_subject_type', { required: true }),
    pick('pay_type', '支付方式', 'pay_type', { required: true }),
    number('pay_money', '申请金额(元)', { required: true }),
    input('use_content', '用途说明'),
    remark(),
    files(),
  ],
  search: ['payer_unit', 'funds_type', 'pay_type', 'firm_id', 'approve_status', 'time'],
  ...payable,
  seeds: [],
})

const payment = defineType({
  marking: 'bills_pay',
  name: '付款支付',
  api: '/finance/bills_pay',
  right: 'financeManagement/pay/billsPay',
  title: 'title',
  refers: { firm_account: 'firm_account', attachment_id: 'file' },
  derived: {
    title: (payment, call) => `${applicationOf(payment, call).title}`,
    pay_money: (payment, call) => applicationOf(payment, call).pay_money,
    paid_money: (payment, call) => applicationOf(payment, call).paid_money,
    pay_type_name: (payment, call) => applicationOf(payment, call).pay_type_name,
    payer_unit_name: (payment, call) => applicationOf(payment, call).payer_unit_name,
  },
  beforeSave: (payment, call, before) => {
    const application = applicationOf(payment, call)
    if (application.approve_status !== 99) refuse('审批通过后才能支付')
    const paid = amount(payment.the_pay_money)
    if (!paid.gt(0)) refuse('支付金额必须大于0')
    if (paid.gt(open(application).plus(amount(before?.the_pay_money)))) refuse('支付金额不能大于未支付金额')
  },
})

export default [everyday, payment]

import {
  amount,
  type Call,
  type Data,
  date,
  dateRange,
  dateTime,
  day,
  defineType,
  files,
  input,
  money,
  needApproved,
  needDate,
  partner,
  pick,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { needReceipt } from '../ledger'
import { particulars } from './tenderProjects'

/*
 * Enrolments for tenders, and their fees. The company pays the fee to the organiser of the tender. It gets the money
 * from the partner for whom it enrols, before or after paying.
 */

const payRight = 'financeManagement/pay/billsPay/add'

/** Checks and returns the entered fields of a payment. */
function payment(call: Call, remark: string, files: string) {
  const { pay_time, firm_account, funds_type, [remark]: pay_remark, [files]: pay_attachment_id } = call.body
  needDate('支付日期', pay_time)
  if (!call.find('other_exp_subject_type', funds_type)) refuse('请选择款项类型')
  return { pay_time, firm_account, funds_type, pay_remark, pay_attachment_id }
}

function needSameTender(name: string, chosen: Data, { tender_id }: Data) {
  if (String(chosen.tender_id) !== String(tender_id)) refuse(`${name}不属于所选项目`)
}

/**
 * The fee of an enrolment, approved or in approval: the one that names the enrolment, else one that only names its
 * tender and belongs to no other enrolment. A second enrolment, after a failed tender, needs another fee.
 */
function feeOf({ id, tender_id }: Data, call: Call) {
  const feeFor = (enroll_id: number) =>
    call.all('tender_enroll_money', { enroll_id, approve_status: '1,99' })[0]
  const own = feeFor(id)
  if (own || !tender_id) return own
  const ofTender = { tender_id, approve_status: '1,99' }
  const others = call.all('tender_enroll', ofTender).filter(enrolment => !feeFor(enrolment.id))
  const fees = call.all('tender_enroll_money', ofTender).filter(({ enroll_id }) => !enroll_id)
  return fees[others.findIndex(enrolment => enrolment.id === id)]
}

const enrolment = defineType({
  marking: 'tender_enroll',
  name: '投标报名',
  api: '/tender/enroll',
  calls: { deletes: 'nested' },
  approval: true,
  form: [
    input('project_name', '项目名称', { required: true, props: { isSlot: true } }),
    ...particulars,
    date('enroll_time', '报名时间', { required: true }),
    dateTime('close_time', '投标截止时间', { required: true }),
    dateTime('bid_open_time', '开标时间'),
    money('enroll_money', '报名费(元)'),
    pick('pay_type', '支付方式', 'pay_type'),
    pick('principal', '业务负责人', 'admin_user'),
    remark(),
    files(),
  ],
  further: [pick('tender_id', '商机线索', 'tender_project')],
  search: ['project_name', dateRange('use_time', '报名时间'), 'principal', 'firm_id', 'approve_status'],
  derived: {
    pay_time: (enrolment, call) => feeOf(enrolment, call)?.pay_time ?? '',
  },
  buttons: {
    is_pay: (enrolment, call) =>
      enrolment.approve_status === 99 &&
      enrolment.enroll_money > 0 &&
      !feeOf(enrolment, call) &&
      call.may(payRight),
  },
  actions: {
    pay: [
      payRight,
      call => {
        const enrolment = call.record('tender_enroll', call.body.id)
        const { project_name, tender_id, owner_unit_name, enroll_money, close_time, pay_type } = enrolment
        needApproved(enrolment, '支付')
        if (feeOf(enrolment, call)) refuse('该项目的报名费已支付或正在申请，如需另付请在报名费缴纳中登记')
        if (!enrolment.btn.is_pay) refuse('没有需要支付的报名费')
        const { firm_id, department_id, username } = call.user
        call.add('tender_enroll_money', {
          title: [project_name, owner_unit_name, amount(enroll_money).toFixed(2), username].join('_'),
          enroll_id: enrolment.id,
          tender_id,
          project_name,
          payer_name: owner_unit_name,
          pay_money: enroll_money,
          close_time: close_time.slice(0, 10),
          pay_type,
          ...payment(call, 'remark', 'attachment_id'),
          firm_id,
          department_id,
          approve_status: 99,
        })
      },
    ],
  },
  seeds: [
    ['临江高铁站前广场', '市政道路', '临江新城投资开发有限公司', 84, 99],
    ['云溪区职业学校实训楼', '房屋建筑', '云溪区教育局', 10, 99],
    ['临江市人民医院住院楼扩建', '房屋建筑', '临江市人民医院', 6, 1],
    ['澄湖湿地公园二期', '园林绿化', '澄湖置业有限公司', 1, 0],
  ].map(([project_name, project_type, owner_unit, days, approve_status], index) => ({
    project_name,
    tender_id: project_name,
    project_type,
    owner_unit,
    property: index ? 0 : 1,
    joint_unit: index ? '' : '青禾建设发展有限公司',
    bid_open_type: 0,
    bidding_type: '公开招标',
    location: '江苏省/苏州市/姑苏区',
    enroll_time: day(-Number(days)),
    close_time: `${day(20 - Number(days))} 09:00:00`,
    bid_open_time: `${day(20 - Number(days))} 09:30:00`,
    enroll_money: index === 2 ? '800.00' : '500.00',
    pay_type: '银行转账',
    principal: '黄志强',
    creator: '何雨桐',
    approve_status,
  })),
})

const fee = defineType({
  marking: 'tender_enroll_money',
  name: '报名费缴纳',
  api: '/tender/enroll/money',
  readers: ['financeManagement/trade'],
  calls: { deletes: 'nested' },
  approval: true,
  title: 'title',
  form: [
    pick('tender_id', '项目名称', 'tender_project', { required: true }),
    pick('enroll_receive_id', '关联报名费收取', 'tender_enroll_receive'),
    input('payer_name', '付款对象', { required: true }),
    money('pay_money', '缴纳金额(元)', { required: true, positive: true }),
    date('close_time', '费用截止日期'),
    pick('pay_type', '支付方式', 'pay_type'),
    remark(),
    files(),
  ],
  search: [
    'tender_id',
    'payer_name',
    select('pay_status', '支付状态', ['未支付', '已支付']),
    dateRange('use_time', '登记时间'),
    'firm_id',
    'approve_status',
  ],
  names: { tender_id: 'project_name' },
  refers: {
    firm_account: 'firm_account',
    funds_type: 'other_exp_subject_type',
    pay_attachment_id: 'file',
  },
  state: {
    enroll_id: '',
    pay_time: '',
    firm_account: '',
    funds_type: '',
    pay_remark: '',
    pay_attachment_id: '',
  },
  derived: { pay_status: ({ pay_time }) => Number(Boolean(pay_time)) },
  // The picker of fees sends the tender under this name.
  filters: { project_id: ({ tender_id }, wanted) => String(tender_id) === wanted },
  buttons: {
    is_pay: ({ approve_status, pay_status }, call) =>
      approve_status === 99 && !pay_status && call.may(payRight),
  },
  limits: (fee, call) => {
    const receipt = call.find('tender_enroll_receive', fee.enroll_receive_id)
    if (!receipt) return
    needSameTender('关联报名费收取', receipt, fee)
    needReceipt('所选报名费收取', receipt, receipt.status)
  },
  moves: ({ pay_time, pay_money }) => ({ out: pay_time ? pay_money : 0, date: pay_time }),
  actions: {
    pay: [
      payRight,
      call => {
        const fee = call.record('tender_enroll_money', call.body.id)
        needApproved(fee, '支付')
        if (fee.pay_status) refuse('该报名费已支付')
        call.change(fee, payment(call, 'pay_remark', 'pay_attachment_id'))
      },
    ],
  },
  seeds: [
    {
      title: '临江高铁站前广场_临江市公共资源交易中心_500.00_何雨桐',
      tender_id: '临江高铁站前广场',
      pay_money: '500.00',
      close_time: day(-78),
      createtime: `${day(-82)} 10:20:00`,
      pay_time: day(-80),
      firm_account: '集团基本户',
      funds_type: '报名费',
    },
    {
      title: '临江市人民医院住院楼扩建_临江市公共资源交易中心_800.00_何雨桐',
      tender_id: '临江市人民医院住院楼扩建',
      pay_money: '800.00',
      close_time: day(9),
      createtime: `${day(-5)} 14:10:00`,
    },
    {
      title: '澄湖湿地公园二期_临江市公共资源交易中心_500.00_何雨桐',
      tender_id: '澄湖湿地公园二期',
      pay_money: '500.00',
      close_time: day(19),
      createtime: `${day(-1)} 10:40:00`,
      approve_status: 1,
    },
  ].map(fee => ({
    payer_name: '临江市公共资源交易中心',
    pay_type: '银行转账',
    creator: '何雨桐',
    ...fee,
  })),
})

/** The part of a fee that the company hasn't got back. */
function openOf({ id, pay_money, enroll_receive_id }: Data, call: Call) {
  const before = call.find('tender_enroll_receive', enroll_receive_id)?.receive_money
  const since = call.all('tender_enroll_receive', { enroll_money_id: id, approve_status: 99 })
  const open = amount(pay_money).minus(amount(before)).minus(sum(since, 'receive_money'))
  return open.gt(0) ? open : amount(0)
}

/** The fee that was paid with a receipt. */
const paidWith = (id: unknown, call: Call) =>
  call.all('tender_enroll_money', { enroll_receive_id: id, approve_status: 99 })[0]

const receipt = defineType({
  marking: 'tender_enroll_receive',
  name: '报名费收取',
  api: '/tender/enroll/receive',
  readers: ['financeManagement/trade'],
  approval: true,
  title: 'title',
  form: [
    pick('tender_id', '关联项目', 'tender_project', { required: true }),
    pick('enroll_money_id', '关联报名费缴纳', 'tender_enroll_money'),
    pick('payer_unit', '付款方', partner, { required: true }),
    money('receive_money', '到账金额(元)', { required: true, positive: true }),
    date('arrive_time', '到账日期', { required: true }),
    pick('pay_type', '到账方式', 'pay_type'),
    pick('funds_type', '款项类型', 'other_inc_subject_type'),
    pick('firm_account', '到账账户', 'firm_account', { required: true }),
    remark(),
    files(),
  ],
  search: [
    'tender_id',
    'payer_unit',
    pick('creator', '经办人', 'admin_user'),
    'funds_type',
    select('status', '状态', ['已收取', '已抵用']),
    'firm_id',
    'approve_status',
    'time',
  ],
  names: { tender_id: 'project_name' },
  derived: {
    status: ({ id, enroll_money_id }, call) => Number(Boolean(enroll_money_id || paidWith(id, call))),
  },
  limits: (receipt, call) => {
    if (!receipt.enroll_money_id) return
    const fee = call.record('tender_enroll_money', receipt.enroll_money_id)
    if (fee.approve_status !== 99) refuse('关联报名费缴纳尚未审批通过')
    needSameTender('关联报名费缴纳', fee, receipt)
    if (paidWith(receipt.id, call)) refuse('该笔收取已抵用其他报名费缴纳')
    const open = openOf(fee, call)
    if (amount(receipt.receive_money).gt(open)) refuse(`收取金额不能大于报名费未收回金额${open.toFixed(2)}元`)
  },
  moves: ({ receive_money, arrive_time }) => ({ in: receive_money, date: arrive_time }),
  seeds: [
    {
      title: '临江高铁站前广场_青禾建设发展有限公司_500.00_赵丽娟',
      tender_id: '临江高铁站前广场',
      enroll_money_id: '临江高铁站前广场_临江市公共资源交易中心_500.00_何雨桐',
      payer_unit: '青禾建设发展有限公司',
      receive_money: '500.00',
      arrive_time: day(-72),
      createtime: `${day(-72)} 15:40:00`,
      pay_type: '银行转账',
      funds_type: '报名费收入',
      firm_account: '集团基本户',
      creator: '赵丽娟',
    },
    {
      title: '云溪区职业学校实训楼_远桥工程合作有限公司_500.00_赵丽娟',
      tender_id: '云溪区职业学校实训楼',
      payer_unit: '远桥工程合作有限公司',
      receive_money: '500.00',
      arrive_time: day(-2),
      pay_type: '银行转账',
      funds_type: '报名费收入',
      firm_account: '集团基本户',
      creator: '赵丽娟',
      approve_status: 1,
    },
  ],
})

export default [enrolment, fee, receipt]

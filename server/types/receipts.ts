import {
  amount,
  type Call,
  type Data,
  date,
  day,
  defineType,
  files,
  ids,
  money,
  needDate,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
} from '../define'
import { needAccount } from '../ledger'

/* Receipts that belong to no project, and expected receipts. */

const payer = pick('payer_unit', '付款方', partner, { required: true })
const subject = pick('funds_type', '款项类型', ['other_inc_subject_type', 'pro_inc_subject_type'], {
  required: true,
})
const payType = pick('pay_type', '到账方式', 'pay_type')

const everyday = defineType({
  marking: 'everyday_receipt',
  name: '日常收款',
  api: '/finance/everyday_receipt',
  approval: true,
  title: 'title',
  form: [
    payer,
    subject,
    payType,
    pick('firm_account', '到账账户', 'firm_account', { required: true }),
    money('receipt_money', '到账金额(元)', { required: true, positive: true }),
    date('receipt_time', '到账日期', { required: true }),
    remark(),
    files(),
  ],
  search: ['payer_unit', 'funds_type', 'pay_type', 'firm_id', 'approve_status', 'time'],
  moves: ({ receipt_money, receipt_time }) => ({ in: receipt_money, date: receipt_time }),
  seeds: [
    ['力合机械租赁有限公司', '租金收入', '36000.00', 58],
    ['青禾建设发展有限公司', '投标费用收入', '1240.60', 13],
    ['远桥工程合作有限公司', '投标费用收入', '860.00', 2, 1],
  ].map(([payer_unit, funds_type, receipt_money, days, approve_status = 99]) => ({
    title: `${payer_unit}_${receipt_money}_赵丽娟`,
    payer_unit,
    funds_type,
    pay_type: '银行转账',
    firm_account: '集团基本户',
    receipt_money,
    receipt_time: day(-Number(days)),
    approve_status,
    creator: '赵丽娟',
    createtime: `${day(-Number(days))} 16:30:00`,
  })),
})

const isOfProject = ({ rec_type }: Data) => String(rec_type) === '1'

/** The users whom a receivable notifies. */
function readers({ notice_type, notice_object }: Data, call: Call) {
  const named = new Set(ids(notice_object))
  const isNamed = {
    2: ({ department_id }: Data) => named.has(department_id),
    3: ({ id }: Data) => named.has(id),
  }[String(notice_type)]
  return isNamed ? call.all('admin_user').filter(isNamed) : []
}

/** The contract for which the payer owes the money. */
const contractOf = ({ project_id, payer_unit }: Data, call: Call) =>
  call
    .all('construction_contract', { project_id, approve_status: 99 })
    .find(({ partya_unit }) => String(partya_unit) === String(payer_unit))

/** Confirms that the money has arrived, and adds a receipt for it: one of a project, or an everyday one. */
function receive(call: Call) {
  const { id, receipt_time, pay_type, firm_account, bills_type, remark, attachment_id } = call.body
  const receivable = call.record('receivable_receipt', id)
  if (receivable.receipt_id) refuse('该笔应收已确认到账')
  if (!amount(receivable.receipt_money).gt(0)) refuse('请先填写应收金额')
  needDate('到账日期', receipt_time)
  needAccount(call, firm_account, '到账账户')
  const { title, project_id, payer_unit, funds_type, receipt_money } = receivable
  const becomes = String(bills_type) === '2' ? 'everyday_receipt' : 'project_receipt'
  const project = becomes === 'project_receipt' && {
    project_id: project_id || refuse('没有关联项目，请转为日常收款'),
    contract_id: contractOf(receivable, call)?.id ?? '',
  }

  const { firm_id, department_id } = call.user
  const arrival = { receipt_time, pay_type, firm_account }
  const receipt = call.add(becomes, {
    title,
    ...project,
    payer_unit,
    funds_type,
    receipt_money,
    ...arrival,
    remark,
    attachment_id,
    firm_id,
    department_id,
    approve_status: 99,
  })
  call.change(receivable, { ...arrival, receipt_id: receipt.id })
}

const receivable = defineType({
  marking: 'receivable_receipt',
  name: '应收登记',
  api: '/finance/receivable_receipt',
  approval: true,
  title: 'title',
  form: [
    radio('rec_type', '应收类型', { 1: '项目应收', 2: '其他应收' }, { value: '1' }),
    ofProject,
    payer,
    subject,
    money('receipt_money', '应收金额(元)', { required: true, positive: true }),
    date('receipt_time', '到账日期', { required: true }),
    radio('notice_type', '通知对象', { 1: '不通知', 2: '部门', 3: '人员' }, { value: '1' }),
    pick('notice_object', '通知范围', ['department', 'admin_user']),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    'payer_unit',
    'funds_type',
    payType,
    'rec_type',
    'firm_id',
    'approve_status',
    'time',
  ],
  refers: {
    pay_type: 'pay_type',
    firm_account: 'firm_account',
    receipt_id: ['project_receipt', 'everyday_receipt'],
  },
  state: { receipt_id: '', pay_type: '', firm_account: '' },
  derived: {
    bills_type: receivable => (isOfProject(receivable) ? 1 : 2),
    receive_status: ({ receipt_id }) => Number(Boolean(receipt_id)),
  },
  // The money is moved by the receipt that `receive` adds.
  moves: () => [],
  kept: ({ receipt_id }) => Boolean(receipt_id) && '已确认到账，不能删除',
  beforeSave: (receivable, _, before) => {
    if (!isOfProject(receivable)) receivable.project_id = ''
    const isOther = (field: string) => String(receivable[field]) !== String(before?.[field])
    if (before?.receipt_id && ['receipt_money', 'receipt_time'].some(isOther))
      refuse('该笔应收已确认到账，金额和日期不能再修改')
  },
  approved: (receivable, call) => {
    // The money can arrive before the approval.
    if (receivable.receipt_id) return
    const told = readers(receivable, call).map(({ id }) => id)
    call.inform(told, receivable, `应收款待到账：${receivable.title}`)
  },
  actions: { receive: ['financeManagement/receipt/receivableReceipt/receive', receive] },
  seeds: [
    {
      title: '临江新城三期安置房_临江新城投资开发有限公司_6200000.00_刘婷',
      rec_type: 1,
      project_id: '临江新城三期安置房',
      payer_unit: '临江新城投资开发有限公司',
      funds_type: '进度款',
      receipt_money: '6200000.00',
      receipt_time: day(12),
      notice_type: 2,
      notice_object: '财务部',
      creator: '刘婷',
    },
    {
      title: '力合机械租赁有限公司_36000.00_赵丽娟',
      rec_type: 2,
      payer_unit: '力合机械租赁有限公司',
      funds_type: '租金收入',
      receipt_money: '36000.00',
      receipt_time: day(32),
      notice_type: 1,
      creator: '赵丽娟',
      approve_status: 1,
    },
  ],
})

export default [everyday, receivable]

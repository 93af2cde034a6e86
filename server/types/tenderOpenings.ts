import {
  amount,
  type Call,
  type Data,
  date,
  dateRange,
  day,
  defineType,
  fieldsOf,
  files,
  input,
  money,
  needDate,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
} from '../define'
import { needAccount } from '../ledger'

/* Bid openings of tenders, and settlements: the bidding costs that the company gets back. */

const tenderOf = ({ tender_id }: Data, call: Call) => call.find('tender_project', tender_id)
const ofTender = fieldsOf('tender_project', 'tender_id')

const arrival = {
  date: date('clearing_time', '到账日期'),
  subject: pick('funds_type', '款项类型', 'other_inc_subject_type'),
  account: pick('firm_account', '到账账户', 'firm_account'),
  money: money('clearing_money', '到账金额(元)'),
  payType: pick('pay_type', '支付方式', 'pay_type'),
}

const states = ['无需结算', '未结算', '结算中', '已结算']
const settling = 2
const settled = 3

/** The settlements of an opening. The costs can come back in several parts. */
const settlementsOf = ({ id }: Data, call: Call, approve_status: string) =>
  call.all('tender_open_money', { tender_open_id: id, approve_status })
const arrivedOf = (opening: Data, call: Call, approve_status = '99') =>
  amount(sum(settlementsOf(opening, call, approve_status), 'clearing_money'))

/** The amount entered in the form. `clearing_money` only shows it until money has arrived. */
const expectedOf = (opening: Data, call: Call) => amount(JSON.parse(call.row(opening).data).clearing_money)

/** Money that has arrived needs an amount, a date and an account. */
function needArrival({ clearing_time, firm_account, clearing_money }: Data, call: Call) {
  if (!(clearing_money > 0)) refuse('到账金额必须大于0')
  needDate('到账日期', clearing_time)
  needAccount(call, firm_account, '到账账户')
}

const opening = defineType({
  marking: 'tender_open',
  right: { edit: ['tender/open/edit', 'tender/enroll/edit'] },
  name: '开标登记',
  api: '/tender/open_bid',
  calls: { deletes: 'nested' },
  approval: true,
  title: 'project_name',
  form: [
    pick('tender_id', '项目名称', 'tender_project', { required: true }),
    pick('tender_type', '开标结果', 'tender_type', { required: true }),
    money('quoted_money', '投标金额(元)'),
    radio('clearing_status', '费用结算状态', { 0: '无需结算', 1: '未结算', 3: '已结算' }, { value: '0' }),
    arrival.subject,
    arrival.money,
    arrival.date,
    arrival.payType,
    arrival.account,
    files('clearing_attachment_id', '结算附件'),
    radio('is_publicity', '是否公示', ['否', '是'], { value: '0' }),
    input('publicity_url', '公示链接'),
    remark(),
    files(),
  ],
  search: [
    input('project_name', '项目名称'),
    'tender_type',
    select('clearing_status', '结算状态', states),
    dateRange('use_time', '登记时间'),
    'firm_id',
    'approve_status',
  ],
  names: { tender_id: 'project_name' },
  derived: {
    project_type_name: ofTender('project_type_name'),
    principal_name: ofTender('principal_name'),
    manager_name: ofTender('manager_name'),
    bid_clerk_name: ofTender('bid_clerk_name'),
    // Once money has arrived, its amount and details replace the expected ones.
    clearing_money(opening, call) {
      const arrived = arrivedOf(opening, call)
      return arrived.gt(0) ? arrived.toFixed(2) : opening.clearing_money
    },
    clearing_status(opening, call) {
      const arrived = arrivedOf(opening, call)
      if (arrived.gt(0) && arrived.gte(expectedOf(opening, call))) return settled
      return settlementsOf(opening, call, '1').length ? settling : opening.clearing_status
    },
    ...Object.fromEntries(
      [arrival.date, arrival.subject, arrival.account, arrival.payType].map(({ name }) => [
        name,
        (opening: Data, call: Call) => settlementsOf(opening, call, '99').at(-1)?.[name] || opening[name],
      ]),
    ),
  },
  state: { type_before: '' },
  // Only settlements move the money.
  moves: () => [],
  limits: (opening, call) => {
    if (Number(opening.clearing_status) === settled) needArrival(opening, call)
    if (call.find('tender_type', opening.tender_type)?.kind !== 0) return
    const results = call.all('tender_type', { kind: 1 }).map(({ name }) => name)
    refuse(`开标结果请选择${results.join('、')}`)
  },
  /** Resets the tender to its previous state, unless that has changed again since. */
  beforeDelete: (opening, call) => {
    const tender = opening.approve_status === 99 && tenderOf(opening, call)
    if (tender && String(tender.tender_type) === String(opening.tender_type))
      call.change(tender, { tender_type: opening.type_before })
  },
  approved: (opening, call) => {
    const { id, tender_type, clearing_status, clearing_attachment_id, firm_id, department_id } = opening
    const tender = tenderOf(opening, call)
    if (tender) {
      call.change(opening, { type_before: tender.tender_type })
      call.change(tender, { tender_type })
    }
    // If the costs had already come back, add a settlement for them.
    if (Number(clearing_status) === settled)
      call.add('tender_open_money', {
        ...Object.fromEntries(Object.values(arrival).map(({ name }) => [name, opening[name]])),
        tender_open_id: id,
        attachment_id: clearing_attachment_id,
        creator: opening.creator,
        firm_id,
        department_id,
        approve_status: 99,
      })
  },
  seeds: [
    {
      project_name: '临江高铁站前广场',
      tender_type: '未中标',
      quoted_money: '26800000.00',
      clearing_status: 1,
      clearing_money: '3000.00',
      funds_type: '投标费用收入',
      is_publicity: 1,
      publicity_url: 'https://ggzy.example.com/notice/20480',
      createtime: `${day(-62)} 15:30:00`,
    },
    {
      project_name: '滨河路道路提升改造工程施工',
      tender_type: '已中标',
      quoted_money: '43800000.00',
      clearing_status: 3,
      clearing_money: '6000.00',
      clearing_time: day(-345),
      funds_type: '投标费用收入',
      pay_type: '银行转账',
      firm_account: '集团基本户',
      is_publicity: 1,
      publicity_url: 'https://ggzy.example.com/notice/17211',
      createtime: `${day(-344)} 10:10:00`,
    },
    {
      project_name: '澄湖幼儿园改扩建',
      tender_type: '未中标',
      quoted_money: '11500000.00',
      clearing_status: 0,
      is_publicity: 0,
      createtime: `${day(-200)} 16:00:00`,
    },
    {
      project_name: '老城区供水管网改造',
      tender_type: '已中标',
      quoted_money: '18350000.00',
      clearing_status: 1,
      clearing_money: '2000.00',
      funds_type: '投标费用收入',
      is_publicity: 1,
      publicity_url: 'https://ggzy.example.com/notice/20911',
      createtime: `${day(-1)} 15:20:00`,
      approve_status: 1,
    },
  ].map(opening => ({ ...opening, tender_id: opening.project_name, creator: '何雨桐' })),
})

const settlement = defineType({
  marking: 'tender_open_money',
  // Users who register bid openings can also register settlements.
  right: { add: ['financeManagement/bidMoney/add', 'tender/open'] },
  name: '投标费用结算',
  api: '/tender/bid_money',
  approval: true,
  title: 'project_name',
  form: [
    pick('tender_open_id', '项目名称', 'tender_open', { required: true }),
    ...Object.values(arrival),
    remark(),
    files(),
  ],
  search: [input('project_name', '项目名称'), 'firm_id', 'approve_status', 'time'],
  names: { tender_open_id: 'project_name' },
  // The form shows the state of the opening, which follows from its settlements.
  derived: {
    clearing_status: fieldsOf('tender_open', 'tender_open_id')('clearing_status'),
  },
  limits: (settlement, call) => {
    const opening = call.record('tender_open', settlement.tender_open_id)
    if (opening.approve_status !== 99) refuse('开标登记审批通过后才能结算')
    needArrival(settlement, call)
    // On submission, also count settlements in approval: they may be the same money, sent twice.
    const counted = settlement.approve_status === 99 ? '99' : '1,99'
    const known = arrivedOf(opening, call, counted)
    const open = expectedOf(opening, call).minus(known)
    if (known.gt(0) && open.lt(settlement.clearing_money))
      refuse(`该开标登记已结算${known.toFixed(2)}元，还可结算${(open.gt(0) ? open : amount(0)).toFixed(2)}元`)
    // The form starts with the values of the last settlement, so refuse it if they are unchanged.
    const facts = (arrived: Data) =>
      [arrived.clearing_time, arrived.firm_account, Number(arrived.clearing_money)].join()
    if (settlementsOf(opening, call, counted).some(other => facts(other) === facts(settlement)))
      refuse('这笔到账已登记，请填写本次到账的日期和金额')
  },
  moves: ({ clearing_money, clearing_time }) => ({ in: clearing_money, date: clearing_time }),
  seeds: [
    ['2600.00', 12, -1],
    ['3000.00', 2, 1],
  ].map(([clearing_money, days, approve_status]) => ({
    tender_open_id: '临江高铁站前广场',
    clearing_money,
    clearing_time: day(-Number(days)),
    funds_type: '投标费用收入',
    pay_type: '银行转账',
    firm_account: '集团基本户',
    creator: '何雨桐',
    approve_status,
  })),
})

export default [opening, settlement]

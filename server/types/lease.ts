import { contractNames, contract as ofContract, supplier, takeSupplier } from '../contracted'
import {
  amount,
  type Call,
  check,
  type Data,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  fixed,
  input,
  money,
  needDate,
  number,
  ofProject,
  only,
  partner,
  pick,
  refuse,
  remark,
  select,
  sum,
} from '../define'

/* Machines that are leased for building sites. */

const [school, housing, lessor] = ['云溪区第二实验小学', '临江新城三期安置房', '力合机械租赁有限公司']
const contract = { ...ofContract, required: true } as const
const searched = ['project_id', 'procurement_contract_id', supplier, 'firm_id', 'approve_status']

/** The numbers of the machines in a line: one line can hold several machines of a kind. */
const numbersOf = ({ device_num }: Data) =>
  String(device_num ?? '')
    .split(/[,，]/)
    .flatMap(number => number.trim() || [])

const register = defineType({
  marking: 'lease_register',
  name: '进场登记',
  api: '/project/lease/register',
  approval: true,
  title: 'contract_name',
  form: [ofProject, contract, remark(), files()],
  further: [supplier],
  names: contractNames,
  search: [...searched, 'createtime'],
  lines: { item: [number('unit_price', '单价'), date('enter_time', '进场日期')] },
  beforeSave: takeSupplier,
  limits: ({ id, project_id, item }, call) => {
    const others = call
      .all('lease_inOut', { project_id, status: 1 })
      .filter(device => device.register_id !== id)
    const known = new Set(others.map(({ device_num }) => device_num))
    for (const number of item.flatMap(numbersOf)) {
      if (known.has(number)) refuse(`设备编号${number}重复，或该设备已在场`)
      known.add(number)
    }
  },
  /** Adds a record for each machine. The seeds already have theirs, as these machines have been on site for a while. */
  approved: ({ id, item, firm_id, department_id, creator }, call) => {
    const known = call.all('lease_inOut', { register_id: id }).map(({ device_num }) => device_num)
    for (const device_num of item.flatMap(numbersOf))
      if (!known.includes(device_num))
        call.add('lease_inOut', {
          ...{ register_id: id, device_num, firm_id, department_id, creator },
          ...{ status: 1, exit_time: '', run_list: [] },
        })
  },
  seeds: [
    {
      project_id: school,
      procurement_contract_id: '塔吊租赁合同',
      // The seeds of its machines refer to this name, and are read before the contract is known.
      contract_name: '塔吊租赁合同',
      createtime: `${day(-106)} 16:30:00`,
      item: [
        ['QTZ80塔式起重机', '48000.00', 'TD-01'],
        ['SC200/200施工升降机', '16500.00', 'SJ-01,SJ-02'],
      ].map(([device_name, unit_price, device_num]) => ({
        ...{ device_name, unit: '月', unit_price, enter_time: day(-106), device_num, remark: '' },
      })),
    },
    {
      project_id: school,
      procurement_contract_id: '塔吊租赁合同',
      createtime: `${day(-1)} 17:10:00`,
      approve_status: -1,
      item: [
        {
          ...{ device_name: 'SC200/200施工升降机', unit: '月', unit_price: '16500.00' },
          ...{ enter_time: day(-1), device_num: 'SJ-03', remark: '' },
        },
      ],
    },
  ],
})

const ofRegister = fieldsOf('lease_register', 'register_id')
const ofLine = (field: string) => (device: Data, call: Call) =>
  call
    .find('lease_register', device.register_id)
    ?.item.find((line: Data) => numbersOf(line).includes(device.device_num))?.[field] ?? ''

/** The lines about a machine in approved settlements. */
const settledOf = ({ id }: Data, call: Call) =>
  call
    .cachedForCall('settled runs', () =>
      call.all('lease_clearing', { approve_status: 99 }).flatMap(({ item }) => item),
    )
    .filter(({ register_item_id }: Data) => String(register_item_id) === String(id))

/** Whether all runs of a machine are settled. Settlements can cover more than it has run so far. */
const isSettled = ({ total_run_num, not_clearing_num }: Data) => total_run_num > 0 && not_clearing_num <= 0

/** An exact sum of quantities: `sum` is for money and rounds to two decimals. */
const total = (lines: readonly Data[], field: string) =>
  lines.reduce((sum, line) => sum.plus(amount(line[field])), amount(0)).toNumber()
const cost = ({ unit_price }: Data, quantity: unknown) =>
  amount(unit_price).times(amount(quantity)).toFixed(2)

/** Saves the changes to a machine, if its runs are within its stay and still cover what is settled. */
function keep(call: Call, device: Data, changes: Data) {
  const { enter_time, exit_time, run_list, total_run_num, total_clearing_num } = { ...device, ...changes }
  if (exit_time && exit_time < enter_time) refuse('退场日期不能早于进场日期')
  for (const { start_time, end_time } of run_list) {
    if (start_time && start_time < enter_time) refuse('运行时间不能早于进场日期')
    if (exit_time && end_time > exit_time) refuse('运行时间不能晚于退场日期')
  }
  const left = total(run_list, 'run_num')
  if (left < total_run_num && left < total_clearing_num) refuse('已结算的运行量不能减少')
  call.change(device, changes)
}

const runFields = [
  date('filling_time', '填报时间'),
  date('start_time', '开始时间'),
  date('end_time', '结束时间'),
  number('run_num', '运行量'),
  remark(),
]
/** Checks and returns the entered fields of a run. */
function runOf(sent: Data) {
  for (const field of runFields) check(field, sent[field.name])
  if (sent.end_time && sent.start_time > sent.end_time) refuse('开始时间不能晚于结束时间')
  return Object.fromEntries(runFields.map(({ name }) => [name, sent[name] ?? '']))
}
/** The machine to which the run with this id belongs. */
const ranWith = (call: Call, id: unknown) =>
  call
    .all('lease_inOut')
    .find(({ run_list }) => run_list.some((run: Data) => String(run.id) === String(id))) ??
  refuse('运行记录不存在或已删除')
const onSite = (call: Call) => {
  const device = call.record('lease_inOut', call.body.register_item_id)
  call.needSeen(device)
  if (Number(device.status) !== 1) refuse('该设备已退场')
  return device
}

const right = 'sceneMan/lease/inout'
const month = (from: number, number: number) => ({
  filling_time: day(from + 31),
  start_time: day(from),
  end_time: day(from + 29),
  run_num: number,
  creator: 'staff',
  remark: '',
})

const inOut = defineType({
  marking: 'lease_inOut',
  name: '进出场明细',
  api: '/project/lease/in_out',
  calls: { add: false, edit: false, del: false },
  title: 'device_num',
  search: [
    input('device_name', '设备名称'),
    ofProject,
    contract,
    supplier,
    select('status', '在场状态', ['退场', '进场']),
    'firm_id',
    'createtime',
  ],
  refers: {
    register_id: 'lease_register',
    project_id: 'project_list',
    procurement_contract_id: 'procurement_contract',
    supplier: partner,
  },
  names: { ...contractNames, register_id: 'register_name' },
  lines: { run_list: [pick('creator', '创建人', 'admin_user'), number('run_num', '运行量')] },
  state: { status: 1, exit_time: '' },
  derived: {
    project_id: ofRegister('project_id'),
    procurement_contract_id: ofRegister('procurement_contract_id'),
    supplier: ofRegister('supplier'),
    device_name: ofLine('device_name'),
    unit: ofLine('unit'),
    unit_price: ofLine('unit_price'),
    enter_time: ofLine('enter_time'),
    total_run_num: ({ run_list }) => total(run_list, 'run_num'),
    total_clearing_num: (device, call) => total(settledOf(device, call), 'clearing_num'),
    total_clearing_money: (device, call) => sum(settledOf(device, call), 'clearing_money'),
    not_clearing_num: ({ total_run_num, total_clearing_num }) =>
      amount(total_run_num).minus(total_clearing_num).toNumber(),
    not_clearing_money: device => cost(device, device.not_clearing_num),
  },
  filters: { can_clearing: device => !isSettled(device) },
  actions: {
    run_add: [
      right,
      call => {
        const device = onSite(call)
        const run = { id: call.database.nextId(), creator: call.session.user, ...runOf(call.body) }
        keep(call, device, { run_list: [...device.run_list, run] })
      },
    ],
    run_edit: [
      right,
      call => {
        const device = ranWith(call, call.body.id)
        call.needSeen(device)
        const change = (run: Data) =>
          String(run.id) === String(call.body.id) ? { ...run, ...runOf(call.body) } : run
        keep(call, device, { run_list: device.run_list.map(change) })
      },
    ],
    run_del: [
      right,
      call => {
        const device = ranWith(call, call.id)
        keep(call, device, { run_list: device.run_list.filter((run: Data) => String(run.id) !== call.id) })
      },
    ],
    exit: [
      right,
      call => {
        const { exit_time } = call.body
        needDate('退场日期', exit_time)
        keep(call, onSite(call), { status: 0, exit_time })
      },
    ],
  },
  seeds: [
    { device_num: 'TD-01', run_list: [month(-106, 1), month(-76, 1), month(-46, 1)] },
    { device_num: 'SJ-01', run_list: [month(-106, 1), month(-76, 1)] },
    { device_num: 'SJ-02', run_list: [month(-106, 1)], status: 0, exit_time: day(-70) },
  ].map(device => ({ ...device, register_id: '塔吊租赁合同' })),
})

/** The fields of a machine that its settlement shows. */
const known = [
  ...['device_name', 'device_num', 'unit', 'unit_price'],
  ...['total_run_num', 'not_clearing_num', 'not_clearing_money'],
]
function told(line: Data, call: Call) {
  const device = call.find('lease_inOut', line.register_item_id)
  return { ...line, ...(device && only(device, known)) }
}

const clearing = defineType({
  marking: 'lease_clearing',
  name: '租赁结算',
  api: '/project/lease/clearing',
  approval: true,
  form: [
    input('clearing_title', '主题', { required: true }),
    ofProject,
    contract,
    date('clearing_time', '结算日期', { required: true }),
    fixed('total_clearing_money', '本次结算金额(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  further: [supplier],
  names: { ...contractNames, register_item_id: 'device_num' },
  search: ['clearing_title', ...searched, 'createtime'],
  lines: {
    item: [
      pick('register_item_id', '租赁设备', 'lease_inOut'),
      number('clearing_num', '本次结算量'),
      money('clearing_money', '本次结算金额'),
    ],
  },
  derived: {
    /** Shows the machines' current figures until the settlement is approved, and then those of that moment. */
    item: ({ approve_status, item }, call) =>
      approve_status === 99 ? item : item.map((line: Data) => told(line, call)),
    total_clearing_money: ({ item }) => sum(item, 'clearing_money'),
  },
  beforeSave: takeSupplier,
  limits: ({ procurement_contract_id, item }, call) => {
    for (const { register_item_id } of item) {
      const device = call.record('lease_inOut', register_item_id)
      const name = `${device.device_name}（${device.device_num}）`
      if (String(device.procurement_contract_id) !== String(procurement_contract_id))
        refuse(`${name}不属于所选合同`)
      if (isSettled(device)) refuse(`${name}已全部结算，请先登记新的运行`)
    }
  },
  approved: (clearing, call) => {
    let item: Data[] = []
    call.without(clearing, () => {
      item = clearing.item.map((line: Data) => told(line, call))
    })
    call.change(clearing, { item })
  },
  seeds: [
    ['塔吊首期租金', 'TD-01', 2, '96000.00', 45, 99],
    ['施工升降机首月租金', 'SJ-01', 1, '16500.00', 45, 99],
    ['塔吊二期租金', 'TD-01', 1, '48000.00', 3, 1],
  ].map(([clearing_title, register_item_id, clearing_num, clearing_money, days, approve_status]) => ({
    clearing_title,
    project_id: school,
    procurement_contract_id: '塔吊租赁合同',
    clearing_time: day(-Number(days)),
    item: [{ register_item_id, clearing_num, clearing_money, remark: '' }],
    approve_status,
  })),
})

const temporary = defineType({
  marking: 'lease_temporary',
  name: '临时机械登记',
  api: '/project/lease/temporary',
  approval: true,
  form: [
    input('theme', '主题', { required: true }),
    ofProject,
    pick('supplier', '供应商', partner, { required: true }),
    date('filling_time', '填报日期', { required: true }),
    fixed('total_clearing_money', '登记金额(元)', { value: '0.00' }),
    remark(),
    files(),
  ],
  search: ['theme', 'project_id', 'supplier', 'firm_id', 'approve_status', 'createtime'],
  lines: {
    item: [
      number('unit_price', '单价'),
      date('start_time', '使用开始时间'),
      date('end_time', '使用结束时间'),
      number('run_num', '运行量'),
      money('clearing_money', '金额'),
    ],
  },
  derived: {
    total_clearing_money: ({ item }) => sum(item, 'clearing_money'),
    /** The picker of this type has the same cards as the one for lease settlements, which show these two fields. */
    clearing_time: ({ filling_time }) => filling_time,
    contract_name: () => '',
  },
  seeds: [
    {
      theme: '50吨汽车吊台班',
      project_id: housing,
      supplier: lessor,
      filling_time: day(-4),
      item: [
        {
          ...{ device_name: '50吨汽车吊', unit: '台班', unit_price: '2400.00', run_num: 4 },
          ...{ start_time: day(-8), end_time: day(-5), clearing_money: '9600.00', remark: '' },
        },
      ],
    },
    {
      theme: '20吨振动压路机台班',
      project_id: '云溪河防洪堤加固',
      supplier: lessor,
      filling_time: day(-1),
      approve_status: 1,
      item: [
        {
          ...{ device_name: '20吨振动压路机', unit: '台班', unit_price: '1800.00', run_num: 2 },
          ...{ start_time: day(-3), end_time: day(-2), clearing_money: '3600.00', remark: '' },
        },
      ],
    },
  ],
})

export default [register, inOut, clearing, temporary]

import {
  amount,
  type Call,
  check,
  type Data,
  type Declaration,
  date,
  day,
  defineType,
  fieldsOf,
  files,
  ids,
  input,
  money,
  number,
  ofProject,
  partner,
  pick,
  radio,
  refuse,
  remark,
  select,
  sum,
  textarea,
} from '../define'
import { paid, received } from '../ledger'

/** Signs an approved contract, once. Fields that are left empty keep the contract's values. */
const signed = (marking: string, signer: string) => (call: Call) => {
  const { id, partyb_signer, signer_time, signer_address, attachment_id } = call.body
  const contract = call.record(marking, id)
  if (contract.approve_status !== 99) refuse('审批通过的合同才能签订')
  if (Number(contract.signer_status) === 1) refuse('该合同已签订')
  check(date('signer_time', '签订日期'), signer_time)
  call.change(contract, {
    [signer]: partyb_signer || contract[signer],
    signer_time: signer_time || contract.signer_time,
    signer_address: signer_address || contract.signer_address,
    attachment_id: [...ids(contract.attachment_id), ...ids(attachment_id)].join(','),
    signer_status: 1,
  })
}
const signing = [date('signer_time', '签订日期'), input('signer_address', '签订地址')]
const searched = (...own: string[]) => [
  'contract_name',
  'project_id',
  ...own,
  select('signer_status', '签订状态', ['未签订', '已签订']),
  'firm_id',
  'approve_status',
  'createtime',
]
/** The pickers of contracts filter by the date of signing. */
const filters: Declaration['filters'] = {
  start_time: ({ signer_time }, first) => signer_time >= first.slice(0, 10),
  end_time: ({ signer_time }, last) => signer_time && signer_time <= last,
}
/** Seed values for a contract that was signed this many days ago. 0: not signed yet, but in approval. */
const signedBefore = (days: number) =>
  days
    ? { signer_status: 1, signer_time: day(-days), createtime: `${day(-days - 5)} 10:15:00` }
    : { approve_status: 1 }

/** The sum of a field over the approved records of a type that belong to a contract. */
const total =
  (marking: string, key: string, field: string) =>
  ({ id }: Data, call: Call) =>
    sum(call.all(marking, { [key]: id, approve_status: 99 }), field)
/** The approved applications for payments under a contract, to the supplier or its workers. */
const applications = ({ id }: Data, call: Call) =>
  ['project_pay', 'labour_payment'].flatMap(marking => {
    const due = String(call.kinds.get(marking)?.due)
    return call
      .all(marking, { contract_id: id, approve_status: 99 })
      .map(({ [due]: applied, money: open }) => ({ applied, open }))
  })
const altered = (marking: string, key: string, field: string) => ({
  money_alter: total(marking, key, field),
  contract_money_alter: ({ contract_money, money_alter }: Data) =>
    amount(contract_money).plus(amount(money_alter)).toFixed(2),
})

const construction = defineType({
  marking: 'construction_contract',
  name: '施工合同',
  api: '/project/construction/contract',
  approval: true,
  form: [
    input('contract_name', '合同名称', { required: true }),
    ofProject,
    select('contract_type', '合同类型', { 1: '总包合同', 2: '分包合同' }, { value: '1' }),
    pick('partya_unit', '甲方', partner, { required: true }),
    money('contract_money', '合同金额(元)', { required: true }),
    number('duration', '工期(天)'),
    radio('exceed_penalty', '是否有超期罚款', ['否', '是'], { value: '0' }),
    pick('partyb_signer', '乙方签订人', 'admin_user'),
    ...signing,
    remark(),
    files(),
  ],
  search: searched('partya_unit'),
  state: { signer_status: 0 },
  derived: {
    ...altered('construction_contract_replenish', 'construction_contract_id', 'replenish_money'),
    visa_money: total('project_visa', 'construction_contract', 'change_money'),
    receipt_money: ({ id }, call) => received(call, 'contract', id),
    open_invoice_money: total('open_invoice', 'contract_id', 'issued_money'),
  },
  filters,
  actions: { signed: signed('construction_contract', 'partyb_signer') },
  seeds: [
    ['临江市人民医院门诊楼装修', '临江市人民医院', '15600000.00', 370],
    ['临江新城三期安置房', '临江新城投资开发有限公司', '186500000.00', 262],
    ['滨河路道路提升改造', '临江新城投资开发有限公司', '43800000.00', 245],
    ['云溪区第二实验小学', '云溪区教育局', '72300000.00', 225],
    ['云溪河防洪堤加固', '云溪区水利局', '27400000.00', 112],
    ['澄湖公馆二标段', '澄湖置业有限公司', '98200000.00', 0],
  ].map(([project, partya_unit, contract_money, days]) => ({
    contract_name: `${project}施工总承包合同`,
    project_id: project,
    partya_unit,
    contract_money,
    duration: '365',
    partyb_signer: '陈志远',
    ...signedBefore(Number(days)),
  })),
})

const procurement = defineType({
  marking: 'procurement_contract',
  name: '采购合同',
  api: '/project/procurement/contract',
  approval: true,
  form: [
    input('contract_name', '合同名称', { required: true }),
    ofProject,
    select('contract_type', '合同类型', { 1: '材料', 2: '租赁', 3: '劳务', 4: '其他', 5: '专业分包' }),
    select('contract_nature', '合同属性', { 1: '总价合同', 2: '固定单价合同', 3: '定额计价合同' }),
    pick('supplier', '供应商', partner, { required: true }),
    money('contract_money', '合同金额(元)', { required: true }),
    pick('pay_type', '支付方式', 'pay_type'),
    pick('our_signer', '我方签订人', 'admin_user'),
    ...signing,
    remark(),
    files(),
  ],
  search: searched('supplier', 'contract_type'),
  state: { signer_status: 0 },
  derived: {
    ...altered('procurement_contract_alter', 'procurement_contract_id', 'alter_money'),
    payment_amount_apply: (contract, call) => sum(applications(contract, call), 'applied'),
    payment_amount: ({ id }, call) => paid(call, 'contract', id),
    payment_amount_open: (contract, call) => sum(applications(contract, call), 'open'),
    progress_apply_money: total('subletting_progress', 'procurement_contract_id', 'apply_money'),
    progress_check_money: total('subletting_progress', 'procurement_contract_id', 'check_money'),
    open_invoice_money: total('receive_invoice', 'contract_id', 'invoice_money'),
    invoice_unit: ({ supplier }) => supplier,
    invoice_unit_name: ({ supplier_name }) => supplier_name,
  },
  filters,
  actions: { signed: signed('procurement_contract', 'our_signer') },
  seeds: [
    ['雨水管网分包合同', '滨河路道路提升改造', 5, '畅流管道工程有限公司', '5200000.00', 210],
    ['桩基工程分包合同', '临江新城三期安置房', 5, '磐石基础工程有限公司', '9600000.00', 190],
    ['商品混凝土采购合同', '临江新城三期安置房', 1, '鼎石混凝土有限公司', '12600000.00', 178],
    ['钢材采购合同', '临江新城三期安置房', 1, '北川钢材贸易有限公司', '18900000.00', 172],
    ['安置房主体劳务分包合同', '临江新城三期安置房', 3, '众匠建筑劳务有限公司', '32000000.00', 130],
    ['塔吊租赁合同', '云溪区第二实验小学', 2, '力合机械租赁有限公司', '960000.00', 118],
    ['主体劳务分包合同', '云溪区第二实验小学', 3, '众匠建筑劳务有限公司', '8400000.00', 112],
    ['小学主体钢材采购合同', '云溪区第二实验小学', 1, '望山钢铁贸易有限公司', '7800000.00', 108],
    ['护坡混凝土采购合同', '云溪河防洪堤加固', 1, '鼎石混凝土有限公司', '3600000.00', 98],
    ['防水专业分包合同', '临江新城三期安置房', 5, '安居防水材料经营部', '1350000.00', 40],
    ['防洪堤钢筋采购合同', '云溪河防洪堤加固', 1, '望山钢铁贸易有限公司', '860000.00', 0],
  ].map(([contract_name, project_id, contract_type, supplier, contract_money, days]) => ({
    contract_name,
    project_id,
    contract_type,
    contract_nature: 2,
    supplier,
    contract_money,
    pay_type: '银行转账',
    our_signer: '唐勇',
    ...signedBefore(Number(days)),
  })),
})

/** A type for changes of an approved contract. */
const supplement = (
  marking: string,
  name: string,
  contract: string,
  prefix: 'replenish' | 'alter',
  api: string,
  seeds: readonly (readonly [contract: string, name: string, money: string, days: number])[],
) =>
  defineType({
    marking,
    name,
    api,
    approval: true,
    title: `${prefix}_contract_name`,
    further: [
      money(`${prefix}_money`, '金额', { signed: true }),
      date('signer_time', '签订日期'),
      textarea(`${prefix}_content`, '变更内容'),
      remark(),
    ],
    search: [input(`${prefix}_contract_name`, '合同名称'), 'approve_status', 'createtime'],
    refers: {
      [`${contract}_id`]: contract,
      project_id: 'project_list',
      operator_man: 'admin_user',
      attachment_id: 'file',
    },
    derived: {
      contract_name: fieldsOf(contract, `${contract}_id`)('contract_name'),
      ...(contract === 'construction_contract' && {
        partya_unit_name: fieldsOf(contract, `${contract}_id`)('partya_unit_name'),
      }),
    },
    beforeSave: (change, call) => {
      const changed = call.record(contract, change[`${contract}_id`])
      if (changed.approve_status !== 99) refuse('审批通过的合同才能变更')
      change.project_id = changed.project_id
      if (!change[`${prefix}_contract_name`]) refuse('请输入合同名称')
    },
    kept: (change, call) => {
      const { contract_money_alter } = call.record(contract, change[`${contract}_id`])
      const isNeeded = amount(contract_money_alter).lt(amount(change[`${prefix}_money`]))
      return isNeeded && '合同金额后来又减少了，不能删除'
    },
    limits: (change, call) => {
      const { contract_money_alter } = call.record(contract, change[`${contract}_id`])
      if (
        amount(contract_money_alter)
          .plus(amount(change[`${prefix}_money`]))
          .lt(0)
      )
        refuse(`合同金额只有${contract_money_alter}元，不能减少更多`)
    },
    seeds: seeds.map(([changed, title, money, days]) => ({
      [`${contract}_id`]: changed,
      [`${prefix}_contract_name`]: title,
      [`${prefix}_money`]: money,
      operator_man: '陈志远',
      signer_time: days > 2 ? day(-days) : '',
      createtime: `${day(-days)} 14:40:00`,
      approve_status: days > 2 ? 99 : 1,
    })),
  })

export default [
  construction,
  procurement,
  supplement(
    'construction_contract_replenish',
    '施工合同协议补充',
    'construction_contract',
    'replenish',
    '/project/construction/contract/replenish',
    [
      ['临江新城三期安置房施工总承包合同', '地下人防工程增项协议', '1860000.00', 88],
      ['云溪河防洪堤加固施工总承包合同', '护坡范围调整协议', '420000.00', 1],
    ],
  ),
  supplement(
    'procurement_contract_alter',
    '采购合同变更',
    'procurement_contract',
    'alter',
    '/project/procurement/contract/alter',
    [
      ['钢材采购合同', '钢材调价协议', '945000.00', 82],
      ['商品混凝土采购合同', '增供抗渗混凝土协议', '380000.00', 1],
    ],
  ),
]

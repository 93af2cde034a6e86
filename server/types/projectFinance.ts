import {
  type Data,
  type Declaration,
  date,
  day,
  defineType,
  files,
  money,
  ofProject,
  partner,
  pick,
  remark,
  select,
  sum,
} from '../define'
import { needContract } from '../ledger'

/* The money of projects: receipts, and what was deducted, retained or moved before the system was used. */

const receipt = defineType({
  marking: 'project_receipt',
  name: '项目收款',
  api: '/finance/project_receipt',
  approval: true,
  title: 'title',
  form: [
    ofProject,
    pick('contract_id', '施工合同', 'construction_contract'),
    pick('payer_unit', '付款方', partner, { required: true }),
    pick('funds_type', '款项类型', 'pro_inc_subject_type', { required: true }),
    pick('pay_type', '到账方式', 'pay_type'),
    pick('firm_account', '到账账户', 'firm_account', { required: true }),
    money('receipt_money', '到账金额(元)', { required: true, positive: true }),
    date('receipt_time', '到账日期', { required: true }),
    remark(),
    files(),
  ],
  search: [
    'project_id',
    'contract_id',
    select('is_contract', '是否有合同', { 1: '否', 2: '是' }),
    'payer_unit',
    'funds_type',
    'pay_type',
    'firm_id',
    'time',
  ],
  beforeSave: (receipt, call) => needContract(call, 'construction_contract', receipt),
  moves: ({ receipt_money, receipt_time }) => ({ in: receipt_money, date: receipt_time }),
  filters: { is_contract: ({ contract_id }, value) => Boolean(Number(contract_id)) === (value === '2') },
  seeds: [
    ['临江新城三期安置房', '临江新城投资开发有限公司', '预付款', '18650000.00', 236],
    ['临江新城三期安置房', '临江新城投资开发有限公司', '进度款', '12400000.00', 121],
    ['临江新城三期安置房', '临江新城投资开发有限公司', '进度款', '9600000.50', 0],
    ['滨河路道路提升改造', '临江新城投资开发有限公司', '预付款', '4380000.00', 215],
    ['云溪区第二实验小学', '云溪区教育局', '预付款', '7230000.00', 205],
    ['云溪河防洪堤加固', '云溪区水利局', '预付款', '2740000.00', 102],
    ['云溪区第二实验小学', '云溪区教育局', '进度款', '5000000.00', 35],
    ['滨河路道路提升改造', '临江新城投资开发有限公司', '进度款', '4000000.00', 90],
    ['云溪河防洪堤加固', '云溪区水利局', '进度款', '1600000.00', 1, 1],
  ].map(([project_id, payer_unit, funds_type, receipt_money, days, approve_status]) => ({
    title: `${project_id}_${payer_unit}_${receipt_money}_刘婷`,
    project_id,
    contract_id: `${project_id}施工总承包合同`,
    payer_unit,
    funds_type,
    pay_type: '银行转账',
    firm_account: '工程款专户',
    receipt_money,
    receipt_time: day(-Number(days)),
    approve_status,
    creator: '刘婷',
    // The newest receipt is dated today, or the boards would be empty in January. It was registered yesterday.
    createtime: `${day(-(Number(days) || 1))} 16:10:00`,
  })),
})

/** A type for a project's money that moved through no account and is only recorded. */
const noted = (
  marking: string,
  name: string,
  subjects: string,
  seeds: readonly Data[],
  more: Partial<Declaration> = {},
) =>
  defineType({
    marking,
    name,
    title: 'title',
    refers: { project_id: 'project_list', payer_unit: partner, funds_type: subjects, attachment_id: 'file' },
    seeds: seeds.map(seed => ({
      payer_unit: '临江新城投资开发有限公司',
      creator: '刘婷',
      createtime: `${seed.trade_time} 16:10:00`,
      ...seed,
    })),
    ...more,
  })

/** What the owner of a project deducts, or retains for a while as a guarantee. */
const deduction = noted('deduct_money', '扣款', 'withhold_subject_type', [
  {
    project_id: '临江新城三期安置房',
    funds_type: '安全扣款',
    title: '临边防护整改超期',
    money: '15000.00',
    trade_time: day(-121),
  },
])
const retention = noted(
  'retainage_money',
  '暂扣',
  'retainage_subject_type',
  [
    {
      project_id: '临江新城三期安置房',
      funds_type: '质保金暂扣',
      title: '三期进度款质保金',
      money: '1219500.00',
      trade_time: day(-2),
    },
    {
      project_id: '滨河路道路提升改造',
      funds_type: '农民工工资保证金',
      title: '进度款工资保证金',
      money: '80000.00',
      trade_time: day(-90),
      undo_retainage: [{ money: '30000.00', createtime: `${day(-30)} 10:40:00`, remark: '首期工资已结清' }],
    },
  ],
  {
    lines: { undo_retainage: [] },
    derived: { relieve_money: ({ undo_retainage }) => sum(undo_retainage, 'money') },
  },
)

/** What was received and paid before the company used this system. */
const renovation = {
  project_id: '临江市人民医院门诊楼装修',
  payer_unit: '临江市人民医院',
  trade_time: day(-300),
}
const before = [
  noted('history_receipt', '历史收款', 'pro_inc_subject_type', [
    { ...renovation, funds_type: '进度款', title: '历年工程款', money: '14800000.00' },
  ]),
  noted('history_payment', '历史付款', 'pro_exp_subject_type', [
    {
      ...renovation,
      payer_unit: '众匠建筑劳务有限公司',
      funds_type: '劳务进度款',
      title: '历年劳务费',
      money: '5260000.00',
    },
    {
      ...renovation,
      payer_unit: '北川钢材贸易有限公司',
      funds_type: '辅材款',
      title: '历年材料费',
      money: '7480000.00',
    },
  ]),
]

export default [receipt, deduction, retention, ...before]

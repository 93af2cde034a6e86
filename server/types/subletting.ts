import { contract, contractFigures, contractNames, supplier, takeSupplier } from '../contracted'
import {
  date,
  day,
  defineType,
  files,
  input,
  money,
  ofProject,
  partner,
  pick,
  refuse,
  remark,
  sum,
} from '../define'

/* The claims of subcontractors on building sites. */

const searched = ['project_id', 'procurement_contract_id', supplier, 'firm_id', 'approve_status']
const [school, housing, road] = ['云溪区第二实验小学', '临江新城三期安置房', '滨河路道路提升改造']

const progress = defineType({
  marking: 'subletting_progress',
  name: '进度款申报',
  api: '/project/subletting/progress',
  approval: true,
  form: [
    input('theme', '主题', { required: true }),
    ofProject,
    contract,
    date('filling_time', '申报日期', { required: true }),
    money('apply_money', '本次申报金额(元)', { required: true, positive: true }),
    money('check_money', '本次核定金额(元)', { required: true }),
    remark(),
    files(),
  ],
  further: [supplier],
  names: contractNames,
  search: ['theme', ...searched, 'time'],
  derived: {
    ...contractFigures,
    /** The sum of the approved payment applications for all claims under the contract. */
    yet_clearing_money_apply: ({ procurement_contract_id }, call) => {
      if (!Number(procurement_contract_id)) return 0
      const claims = call.all('subletting_progress', { procurement_contract_id })
      const source_bills_id = claims.map(({ id }) => id).join(',')
      return sum(call.all('project_pay', { source_bills_id, approve_status: 99 }), 'pay_money')
    },
  },
  beforeSave: takeSupplier,
  seeds: [
    ['桩基工程进度款', housing, '桩基工程分包合同', '8640000.00', '8640000.00', 148, 99],
    ['雨水管网进度款', road, '雨水管网分包合同', '3400000.00', '3400000.00', 136, 99],
    ['安置房主体劳务首期进度款', housing, '安置房主体劳务分包合同', '6350000.00', '6200000.00', 106, 99],
    ['安置房主体劳务二期进度款', housing, '安置房主体劳务分包合同', '5920000.00', '5800000.00', 51, 99],
    ['主体劳务首期进度款', school, '主体劳务分包合同', '2160000.00', '2100000.00', 12, 99],
    ['主体劳务二期进度款', school, '主体劳务分包合同', '860000.00', '842500.00', 5, 99],
    ['地下室防水首期进度款', housing, '防水专业分包合同', '270000.00', '270000.00', 8, 99],
    ['地下室防水二期进度款', housing, '防水专业分包合同', '185000.00', '180000.00', 1, 1],
  ].map(([theme, project_id, procurement_contract_id, apply_money, check_money, days, approve_status]) => ({
    ...{ theme, project_id, procurement_contract_id, apply_money, check_money, approve_status },
    filling_time: day(-Number(days)),
  })),
})

const completion = defineType({
  marking: 'subletting_completion',
  name: '完工结算',
  api: '/project/subletting/completion',
  approval: true,
  title: 'contract_name',
  form: [
    ofProject,
    contract,
    date('filling_time', '申报日期', { required: true }),
    money('withhold_money', '扣款(元)'),
    money('penalty_money', '罚款(元)'),
    money('clearing_money', '结算金额(元)', { required: true }),
    remark(),
    files(),
  ],
  further: [supplier],
  names: contractNames,
  search: [...searched, 'createtime'],
  derived: contractFigures,
  beforeSave: takeSupplier,
  limits: ({ procurement_contract_id }, call) => {
    if (!Number(procurement_contract_id)) return
    const settled = call.all('subletting_completion', { procurement_contract_id, approve_status: 99 })
    if (settled.length) refuse('该合同已完工结算')
  },
  seeds: [
    [housing, '桩基工程分包合同', '100000.00', '20000.00', '9480000.00', 138, 99],
    [road, '雨水管网分包合同', '20000.00', '0.00', '3780000.00', 2, 1],
  ].map(
    ([
      project_id,
      procurement_contract_id,
      withhold_money,
      penalty_money,
      clearing_money,
      days,
      approve_status,
    ]) => ({
      ...{ project_id, procurement_contract_id, withhold_money, penalty_money, clearing_money },
      filling_time: day(-Number(days)),
      approve_status,
    }),
  ),
})

const labour = defineType({
  marking: 'subletting_labour',
  name: '零星劳务单',
  api: '/project/subletting/labour',
  approval: true,
  form: [
    input('subletting_title', '主题', { required: true }),
    ofProject,
    pick('supplier', '供应商', partner, { required: true }),
    date('filling_time', '填报日期', { required: true }),
    money('register_money', '登记金额(元)', { required: true, positive: true }),
    remark(),
    files(),
  ],
  search: ['subletting_title', 'project_id', 'supplier', 'firm_id', 'approve_status', 'createtime'],
  seeds: [
    ['场地清理用工', '6800.00', 6, 99],
    ['临时便道修整用工', '4250.00', 2, 1],
  ].map(([subletting_title, register_money, days, approve_status]) => ({
    subletting_title,
    project_id: housing,
    supplier: '众匠建筑劳务有限公司',
    register_money,
    filling_time: day(-Number(days)),
    approve_status,
  })),
})

export default [progress, completion, labour]

import { type AnyPicker, definePickers, pickerOf } from '@/records/definePicker'
import { yuan } from '@/utils/money'
import type { Route } from '@/utils/pageTable'
import { plainContract } from '../../contracts'

/** Lists approved contracts. `opens` is the form for a change of the selected contract. */
const contracts = (opens: Route) =>
  ({
    preset: ({ project, project_name }) => ({ project_id: project, project_name }),
    // If the form has no project, the user can search for one.
    filter: ({ project }) => ({ approve_status: 99, project_id: project || undefined }),
    starts: {
      opens,
      query: ({ id, project_id }) => ({ contractId: id, projectId: project_id, routetype: 'approve' }),
    },
  }) satisfies Partial<AnyPicker>

export default definePickers({
  index: pickerOf(() => import('../../workBenchProject/pages/project'), {
    title: '项目选择',
    card: {
      tags: ['property', 'risk_grade', 'project_type'],
      rows: [
        { 项目编号: 'project_number', 项目状态: 'project_status' },
        { 工程造价: project => yuan(project.project_money), 项目经理: 'manager_name' },
        { 建设单位: 'owner_unit_name' },
      ],
    },
    search: { project_name: { title: '项目名称' }, firm_id: { title: '所属公司' } },
    filter: given => ({
      approve_status: 99,
      build_pact_sign: given.build_pact_sign,
      inc_budget_sign: given.inc_budget_sign,
      dir_budget_sign: given.dir_budget_sign,
      ind_budget_sign: given.ind_budget_sign,
      ins_tcp_sign: given.ins_tcp_sign,
      projess_plan: given.projess_plan,
      is_material_plan: given.is_material_plan,
      is_update: given.is_update,
      property: given.property,
    }),
    starts: {
      marking: 'project_update',
      opens: 'workBenchProject/pages/update-project/form',
      query: ({ id }) => ({ project_id: id, navNum: 2 }),
    },
  }),

  contractCom: pickerOf(
    async () => ({ default: (await import('../../workBenchProject/pages/construction')).contract }),
    {
      title: '施工合同选择',
      card: plainContract({ 合同属性: 'contract_type' }),
      search: {
        contract_name: { title: '合同名称' },
        firm_id: { title: '所属公司' },
        approve_status: { title: '审批状态' },
        time: { title: '签订日期', kind: 'dateRange' },
        project_id: { title: '项目名称' },
        partya_unit: { title: '甲方企业名称' },
        signer_status: { title: '签订状态' },
      },
      ...contracts('workBenchProject/pages/construction/replenish-form'),
    },
  ),

  procurementCom: pickerOf(
    async () => ({ default: (await import('../../workBenchProject/pages/procurement')).contract }),
    {
      title: '采购合同选择',
      card: plainContract(),
      search: {
        contract_name: { title: '合同名称' },
        firm_id: { title: '所属公司' },
        project_id: { title: '项目名称' },
        signer_status: { title: '合同签订状态' },
        supplier: { title: '供应商' },
        time: { title: '签订日期', kind: 'dateRange' },
        contract_type: { title: '合同类型' },
      },
      ...contracts('workBenchProject/pages/procurement/alter-form'),
    },
  ),

  imprestApplyCom: pickerOf(() => import('../../workFinance/pages/imprestApply'), {
    title: '备用金申请选择',
    search: {
      creator: { title: '借支人' },
      firm_id: { title: '所属公司' },
      time: { title: '申请时间', kind: 'dateRange' },
      use_content: { title: '用途' },
      pay_type: { title: '支付方式' },
    },
    filter: ({ project }) => ({ approve_status: 99, project_id: project }),
  }),
})

import { type AnyPicker, definePickers, picker, pickerOf } from '@/records/definePicker'
import type { Amount, Filed, Id } from '@/records/family'
import { company } from '@/records/texts'
import { optionsOf, payStatusLabels, refundStatusLabels } from '@/utils/labels'
import { difference, sum } from '@/utils/money'
import type { Route } from '@/utils/pageTable'

interface ImprestApply extends Filed {
  creator: Id
  use_content: string
  project_name: string
  pay_type: Id
  pay_type_name: string
  pay_status: number
  paid_money: Amount
  refund_status: number
  redund_money: Amount
  deduction_money: Amount
}

/** The further contracts that change an approved one start with it. */
const contracts = (opens: Route) =>
  ({
    filter: ({ project }) => ({ approve_status: 99, project_id: project }),
    starts: {
      opens,
      query: ({ id, project_id }) => ({ contractId: id, projectId: project_id, routetype: 'approve' }),
    },
  }) satisfies Partial<AnyPicker>

export default definePickers({
  index: pickerOf(() => import('../../workBenchProject/pages/project'), {
    title: '项目选择',
    event: 'choose-project',
    shown: 'project_name',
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
      event: 'choose-contractCom',
      shown: 'contract_name',
      search: {
        contract_name: { title: '合同名称' },
        firm_id: { title: '所属公司' },
        approve_status: { title: '审批状态' },
        signer_time: { title: '签订日期', kind: 'dateRange' },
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
      event: 'choose-procurementCom',
      shown: 'contract_name',
      search: {
        contract_name: { title: '合同名称' },
        firm_id: { title: '所属公司' },
        project_id: { title: '项目名称' },
        signer_status: { title: '合同签订状态' },
        supplier: { title: '供应商' },
        signer_time: { title: '签订日期', kind: 'dateRange' },
        contract_type: { title: '合同类型' },
      },
      ...contracts('workBenchProject/pages/procurement/alter-form'),
    },
  ),

  imprestApplyCom: picker<ImprestApply>({
    title: '备用金申请选择',
    event: 'choose-imprestApplyCom',
    url: '/finance/imprest_apply/list',
    shown: 'use_content',
    card: {
      rows: [
        { 项目名称: 'project_name' },
        { 支付方式: 'pay_type_name', 支付状态: 'pay_status' },
        { '已支付金额(元)': apply => sum(apply.paid_money), 还款状态: 'refund_status' },
        {
          '已还款金额(元)': apply => sum(apply.redund_money),
          '冲抵金额(元)': apply => sum(apply.deduction_money),
        },
        {
          '剩余待还金额(元)': apply =>
            difference(apply.paid_money, apply.deduction_money, apply.redund_money),
          申请人: 'creator_name',
        },
        { 所属公司: company },
        { 申请日期: 'createtime' },
      ],
    },
    fields: {
      pay_status: { options: optionsOf(payStatusLabels) },
      refund_status: { options: optionsOf(refundStatusLabels) },
    },
    search: {
      creator: { title: '借支人', from: 'staff' },
      firm_id: { title: '所属公司' },
      createtime: { title: '申请时间', kind: 'dateRange' },
      use_content: { title: '用途' },
      pay_type: { title: '支付方式', from: 'pay_type' },
    },
    filter: ({ project }) => ({ approve_status: 99, project_id: project }),
  }),
})

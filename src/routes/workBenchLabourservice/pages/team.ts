import { defineRecord } from '@/records/defineRecord'
import type { OwnFields } from '@/records/fields'
import type { Amount, Filed, Id } from '@/records/record'
import { optionsOf } from '@/utils/labels'
import { labourRanges } from '../../searchedDates'
import { days, payStatus, searchedProject, statistics, wageSums } from '../statistics'
import { contactColumns, ofWorker, type WorkerLine } from '../workers'

interface Team extends Filed {
  source: Id
  supplier: Id
  supplier_name: string
  team_name: string
  principal: Id
  principal_name: string
  team_phone: string
  remark: string
  attachment_id: string
  worker_count: number
  item: Member[]
}
interface Member extends WorkerLine {
  man_id: Id
  worker_cost: Amount
}

/** The form has a picker for the supplier, the detail page its name. The company's own teams have no supplier. */
const fieldsWith = (supplier: 'supplier' | 'supplier_name'): OwnFields<Team> => ({
  source: {
    title: '班组来源',
    kind: 'radio',
    required: true,
    value: '1',
    options: optionsOf({ 1: '自有班组', 2: '供应商' }, String),
  },
  [supplier]: { title: '供应商', required: true },
  team_name: { title: '班组名称', required: true },
  principal: { title: '班组负责人', required: true, from: 'staff' },
  team_phone: { title: '联系电话', required: true },
  remark: { title: '备注', kind: 'textarea' },
  attachment_id: { title: '附件', kind: 'CustomFileUpload' },
})

export default defineRecord<Team>({
  marking: 'labour_team',
  name: '班组',
  api: '/labourservice/team',
  right: 'labourService/manage/team',
  titles: { list: '班组管理', approval: '班组管理' },

  fields: { ...labourRanges, supplier: { from: 'supplier' } },
  rules: ({ source }) => ({ supplier: String(source) === '1' ? 'hidden' : undefined }),

  card: {
    title: 'team_name',
    rows: [
      { 关联供应商: team => (team.supplier ? team.supplier_name : undefined) },
      { 班组负责人: 'principal_name', 联系电话: 'team_phone' },
      { 班组人数: 'worker_count' },
      { 登记日期: 'createtime', 登记人: 'creator_name' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'any' },

  form: {
    fields: fieldsWith('supplier'),
    lines: {
      item: {
        title: '班组成员',
        optional: true,
        key: 'man_id',
        removes: true,
        columns: { ...contactColumns, '工价（天）': 'worker_cost' },
        add: [
          {
            text: '工人信息',
            from: 'worker',
            row: worker => ({ man_id: worker.id, ...ofWorker(worker), worker_cost: worker.worker_cost }),
          },
        ],
      },
    },
  },

  detail: {
    fields: fieldsWith('supplier_name'),
    tabs: {
      关联项目: statistics(
        'team_id',
        {
          url: '/labourservice/team/statis/project',
          columns: {
            项目名称: 'project_name',
            人数: { count: 'man_count' },
            用工工资: { money: 'use_wage' },
            已结算: { money: 'paid_use_wage' },
            未结算: { money: 'residue_wage' },
          },
        },
        wageSums,
      ),
      用工登记: statistics('team_id', {
        url: '/labourservice/team/statis/register',
        search: {
          project_id: searchedProject,
          register_time: days('用工', 'register_start_time', 'register_end_time'),
          reasons: { title: '事由' },
          createtime: days('登记', 'create_start_time', 'create_end_time'),
        },
        columns: {
          项目名称: 'project_name',
          用工事由: 'reasons',
          用工日期: 'register_time',
          '累计工资(元)': { money: 'total_wage' },
          登记人: 'creator_name',
          登记时间: 'createtime',
        },
      }),
      劳务付款: statistics('team_id', {
        url: '/labourservice/team/statis/payment',
        search: {
          project_id: searchedProject,
          apply_time: days('申请', 'apply_start_time', 'apply_end_time'),
          payment_theme: { title: '主题' },
          createtime: days('登记', 'create_start_time', 'create_end_time'),
        },
        columns: {
          付款主题: 'payment_theme',
          项目名称: 'project_name',
          供应商: 'supplier_name',
          关联班组: 'team_name',
          '申请金额（元）': { money: 'total_apply_wage' },
          申请日期: 'apply_time',
          '带班金额（元）': { money: 'lead_money' },
          '已支付（元）': { money: 'total_paid_money' },
          支付状态: payStatus,
          登记人: 'creator_name',
          登记时间: 'createtime',
        },
      }),
      工人工资: () => import('./team/Wages.vue'),
    },
  },
})

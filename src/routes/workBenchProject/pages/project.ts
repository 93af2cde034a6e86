import { defineRecord } from '@/records/defineRecord'
import type { Amount, Filed, Id } from '@/records/record'
import { contractBadge } from '@/records/states'
import {
  certHolderUseStatusLabels,
  labelOf,
  projectPropertyOptions,
  projectStatusOptions,
  riskGradeOptions,
} from '@/utils/labels'
import { yuan } from '@/utils/money'
import { type CertificateUse, certificateLines, dutyOf, lockOf } from '../../certificateLines'

export interface Project extends Filed {
  project_name: string
  project_number: string
  project_type: Id
  property: Id
  owner_unit: Id
  owner_unit_name: string
  joint_unit: Id
  bidding_type: Id
  risk_grade: Id
  project_status: number
  project_money: Amount
  location: string
  principal: Id
  manager_name: string
  use_cert: CertificateUse[]
}

export default defineRecord<Project>({
  marking: 'project_list',
  name: '项目',
  api: '/project/project',
  right: 'projectManagement/projectList',
  pages: { list: '' },

  given: ({ property }) => ({ values: { property: property || undefined } }),

  fields: {
    project_name: { kind: 'input', placeholder: '请输入项目' },
    project_type: { from: 'project_type' },
    property: { value: '0', options: projectPropertyOptions },
    owner_unit: { from: 'owner' },
    joint_unit: { from: 'joint_unit' },
    bidding_type: { from: 'bidding_type' },
    risk_grade: { options: riskGradeOptions },
    project_status: { options: projectStatusOptions },
    location: { kind: 'location' },
    principal: { self: true },
    createtime: { range: ['reach_time_start', 'reach_time_end'] },
  },

  rules: ({ property }) => ({ joint_unit: String(property) === '1' ? undefined : 'absent' }),

  card: {
    title: 'project_name',
    badge: contractBadge,
    tags: ['property', 'risk_grade', 'project_type'],
    rows: [
      { 项目编号: 'project_number', 项目状态: 'project_status' },
      { 工程造价: project => yuan(project.project_money), 项目经理: 'manager_name' },
      { 建设单位: 'owner_unit_name' },
      { 业务负责人: 'principal', 添加人: 'creator_name' },
      { 添加日期: 'createtime' },
    ],
  },

  form: {
    approval: 'always',
    lines: {
      use_cert: {
        ...certificateLines<Project>(() => ({ type: 2 })),
        popup: {
          姓名: 'username',
          项目职责: dutyOf,
          证书类型: 'type_name',
          目前状态: use => labelOf(certHolderUseStatusLabels, (use.use_status ?? 0) - 1),
          是否锁证: lockOf,
          '使用费用(元/月)': use => yuan(use.staff_cert_cost),
          开始使用时间: 'start_use_time',
          预计结束时间: 'may_end_time',
          备注: 'remark',
        },
      },
    },
  },

  detail: { below: () => import('./project/Datum.vue') },
})

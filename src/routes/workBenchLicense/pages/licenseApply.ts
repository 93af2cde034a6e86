import { storage } from '@/platform/storage'
import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { approvalBadge } from '@/records/states'
import { optionsOf } from '@/utils/labels'
import { type CertificateUse, certificateLines, dutyOf, lockOf } from '../../certificateLines'

interface Application extends Filed {
  /** 1: for a project, 2: for a tender. */
  type: Id
  project_id: Id
  use_end_time: string
  use_cert: CertificateUse[]
}

const purpose = ({ type, project_id }: Application) => ({ type, project_id })
const lines = certificateLines(purpose)

export default defineRecord<Application>({
  marking: 'certificate_apply',
  name: '用证',
  api: '/licensecert/apply',
  right: 'personnelCertificate/certificateManagement',
  titles: { form: '用证管理', approval: '用证管理' },
  pages: { list: 'tender_apply' },

  given: ({ type, from }) => ({
    titles: { list: type === '1' ? '报建用证' : '投标用证' },
    ...(type && { filter: { type }, adds: { type } }),
    values: { type, ...(from === 'apply' && { use_cert: storage.get('licenseStore') || [] }) },
  }),

  fields: {
    type: { options: optionsOf({ 1: '报建用证', 2: '投标转报建用证' }, String), fixed: true },
    project_id: { from: ({ type }) => (String(type) === '2' ? 'tender_project' : 'project') },
    createtime: { range: ['reach_time_start', 'reach_time_end'] },
  },

  card: {
    title: 'project_id',
    badge: approvalBadge,
    rows: [
      { 用证类型: 'type', 用证截至时间: 'use_end_time' },
      { 所属公司: 'firm_name' },
      { 登记人: 'creator_name', 登记时间: 'createtime' },
    ],
  },

  form: {
    computed: {
      use_cert: ({ use_cert, type, project_id }) => use_cert.map(use => ({ ...use, type, project_id })),
    },
    lines: { use_cert: lines },
  },

  detail: {
    tables: {
      use_cert: {
        title: '用证明细',
        columns: lines.columns,
        popup: {
          姓名: 'username',
          项目职责: dutyOf,
          是否锁证: lockOf,
          '使用费用(元/月)': 'staff_cert_cost',
          开始使用时间: 'start_use_time',
          预计结束时间: 'may_end_time',
          备注: 'remark',
        },
      },
    },
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'
import { optionsOf } from '@/utils/labels'
import { type CertificateUse, certificateLines, dutyOf, lockOf } from '../../certificateLines'

interface Application extends Filed {
  type: number
  use_cert: CertificateUse[]
}

const { columns } = certificateLines(1)

export default defineRecord<Application>({
  marking: 'certificate_apply',
  name: '用证',
  api: '/licensecert/apply',
  right: 'personnelCertificate/certificateManagement',

  fields: { type: { options: optionsOf({ 1: '报建用证', 2: '投标转报建用证' }, String) } },

  detail: {
    tables: {
      use_cert: {
        title: '用证明细',
        columns,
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

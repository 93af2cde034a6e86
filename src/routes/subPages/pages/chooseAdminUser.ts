import { definePickers, picker } from '@/records/definePicker'
import type { Id } from '@/records/family'
import { jobStatusOptions, labelOf, sexLabels } from '@/utils/labels'

interface Staff {
  id: Id
  username: string
  sex: number
  firm_id: Id
  firm_name: string
  department_id: Id
  departmen_name: string
  on_job_status: number
}

export default definePickers({
  index: picker<Staff>({
    title: '人员选择',
    event: 'choose-admin-user',
    url: '/admin/user/list',
    shown: 'username',
    card: {
      title: staff => `${staff.username} ${labelOf(sexLabels, staff.sex)}`,
      tags: ['on_job_status'],
      rows: [
        {
          所属公司: staff => (staff.departmen_name ? staff.firm_name : undefined),
          部门: staff => staff.departmen_name || undefined,
        },
      ],
    },
    fields: { on_job_status: { options: jobStatusOptions } },
    search: {
      username: { title: '员工姓名' },
      firm_id: { title: '所属公司' },
      department_id: { title: '所属部门', kind: 'elTreeSelect' },
      on_job_status: { title: '在职状态' },
    },
    flat: true,
    body: { sort: 'desc', sort_field: 'id' },
  }),
})

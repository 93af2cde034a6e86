import { definePickers, pickerOf } from '@/records/definePicker'
import { labelOf, sexLabels } from '@/utils/labels'

export default definePickers({
  index: pickerOf(() => import('../../workBenchOawork/pages/admin'), {
    title: '人员选择',
    announces: true,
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
    flat: true,
    body: { sort: 'desc', sort_field: 'id' },
  }),
})

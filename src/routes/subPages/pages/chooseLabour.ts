import { definePickers, pickerOf } from '@/records/definePicker'
import { approvedOfProject } from '../bills'

export default definePickers({
  index: pickerOf(() => import('../../workBenchOnSite/pages/subletting/labour'), {
    title: '零星劳务单选择',
    ...approvedOfProject,
  }),
})

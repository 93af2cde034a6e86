import { definePickers, pickerOf } from '@/records/definePicker'
import { approvedOfProject } from '../bills'

export default definePickers({
  index: pickerOf(() => import('../../workBenchOnSite/pages/subletting/progress'), {
    title: '进度款申报选择',
    ...approvedOfProject,
  }),
})

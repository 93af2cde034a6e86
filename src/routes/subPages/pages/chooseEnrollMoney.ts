import { definePickers, pickerOf } from '@/records/definePicker'
import { approvedOfProject } from '../bills'

export default definePickers({
  index: pickerOf(() => import('../../workBenchTender/pages/enroll-money'), {
    title: '报名费缴纳选择',
    ...approvedOfProject,
  }),
})

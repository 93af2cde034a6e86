import { definePickers, pickerOf } from '@/records/definePicker'
import { approvedOfProject, leaseBillRows } from '../bills'

export default definePickers({
  index: pickerOf(() => import('../../workBenchOnSite/pages/lease/temporary'), {
    title: '临时机械登记选择',
    card: { title: 'theme', rows: leaseBillRows },
    ...approvedOfProject,
  }),
})

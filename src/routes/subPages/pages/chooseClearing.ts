import { definePickers, pickerOf } from '@/records/definePicker'
import { approvedOfProject, leaseBillRows } from '../bills'

export default definePickers({
  index: pickerOf(() => import('../../workBenchOnSite/pages/lease/clearing'), {
    title: '租赁结算选择',
    card: { title: 'clearing_title', rows: leaseBillRows },
    ...approvedOfProject,
  }),
})

import { definePickers, picker } from '@/records/definePicker'
import { approvedOfProject } from '../bills'
import { type LeaseBill, leaseBillFields, leaseBillRows } from '../leaseBills'

export default definePickers({
  index: picker<LeaseBill & { clearing_title: string }>({
    title: '租赁结算选择',
    event: 'choose-clearing',
    url: '/project/lease/clearing/list',
    shown: 'clearing_title',
    card: { rows: leaseBillRows },
    fields: leaseBillFields,
    search: 'lease_clearing',
    ...approvedOfProject,
  }),
})

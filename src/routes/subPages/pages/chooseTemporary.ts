import { definePickers, picker } from '@/records/definePicker'
import { approvedOfProject } from '../bills'
import { type LeaseBill, leaseBillFields, leaseBillRows } from '../leaseBills'

export default definePickers({
  index: picker<LeaseBill & { theme: string }>({
    title: '临时机械登记选择',
    event: 'choose-temporary',
    url: '/project/lease/temporary/list',
    shown: 'theme',
    card: { rows: leaseBillRows },
    fields: leaseBillFields,
    search: 'lease_temporary',
    ...approvedOfProject,
  }),
})

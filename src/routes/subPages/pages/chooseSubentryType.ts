import { definePickers, picker } from '@/records/definePicker'
import type { Amount, Id } from '@/records/record'

interface SubentryType {
  id: Id
  name: string
  /** The unit of the quantity. */
  extra: string
  price: Amount
  firm_id: Id
}

export default definePickers({
  index: picker<SubentryType>({
    title: '分项选择',
    url: '/basics/subentry_type/list',
    card: { rows: [{ 单位: 'extra', 单价: 'price' }] },
    search: { name: { title: '名称' }, firm_id: { title: '所属公司' } },
    flat: true,
    filter: { status: 1 },
  }),
})

import { defineRecord } from '@/records/defineRecord'
import car from './car'

/** The cars whose inspection, audit or insurance is overdue or due soon. */
export default defineRecord({
  ...car.family,
  titles: { list: '到期车辆列表' },
  given: () => ({ filter: { expire_status: 2 } }),
  list: { readOnly: true, deletes: 'none' },
})

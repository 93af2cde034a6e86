import { defineRecord } from '@/records/defineRecord'
import driver from './driver'

/** The drivers whose licences have expired or expire soon. */
export default defineRecord({
  ...driver.family,
  titles: { list: '到期驾驶员列表' },
  given: () => ({ filter: { expire_status: 2 } }),
  list: { readOnly: true, deletes: 'none' },
})

import { getFirmTree } from '@/api'
import { setPidOptions } from '@/utils/trees'

/** Reports are narrowed to companies that are still in business. */
export const firm_id = {
  title: '所属公司',
  options: async () => setPidOptions((await getFirmTree({ status: '1' })).data),
} as const

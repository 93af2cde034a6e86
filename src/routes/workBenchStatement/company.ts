import { getFirmTree } from '@/api'
import { setPidOptions } from '@/utils/trees'

/** The company filter of reports. It offers only active companies. */
export const firm_id = {
  title: '所属公司',
  options: async () => setPidOptions((await getFirmTree({ status: '1' })).data),
} as const

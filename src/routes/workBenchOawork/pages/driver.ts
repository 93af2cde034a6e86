import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/family'
import { driverStatusLabels, optionsOf, sexOptions } from '@/utils/labels'

interface Driver extends Filed {
  sex: number
  status: number
}

export default defineRecord<Driver>({
  marking: 'car_driver',
  name: '驾驶员',
  api: '/oawork/driver',
  right: 'personnel/car/driver',

  fields: { sex: { options: sexOptions }, status: { options: optionsOf(driverStatusLabels) } },
})

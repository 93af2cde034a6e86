import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/family'
import { optionsOf } from '@/utils/labels'

interface Car extends Filed {
  status: number
  driver_id: Id
}

export default defineRecord<Car>({
  marking: 'car_list',
  name: '车辆',
  api: '/oawork/car',
  right: 'personnel/car/car',

  fields: {
    status: { options: optionsOf({ 1: '空闲', 2: '使用中', 3: '维修中' }, String) },
    driver_id: { from: 'driver' },
  },
})

import { defineRecord } from '@/records/defineRecord'
import type { Filed } from '@/records/record'
import { driverStatusLabels, labelOf, optionsOf, sexLabels } from '@/utils/labels'

interface Driver extends Filed {
  driver_name: string
  sex: number
  phone: string
  driving_licence_num: string
  driving_license_type: string
  end_time: string
  driving_licence_status: string
  status: number
}

export default defineRecord<Driver>({
  marking: 'car_driver',
  name: '驾驶员',
  api: '/oawork/driver',
  right: 'personnel/car/driver',

  fields: {
    status: { options: optionsOf(driverStatusLabels) },
    end_time: { range: ['end_time_start', 'end_time_end'] },
  },

  card: {
    title: ({ driver_name, sex }) => `${driver_name} ${labelOf(sexLabels, sex)}`,
    rows: [
      { 驾驶证编号: 'driving_licence_num' },
      { 驾驶员状态: 'status', 驾驶证状态: 'driving_licence_status' },
      { 有效期到期: 'end_time', 准驾车型: 'driving_license_type' },
      { 手机号: 'phone' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'flagged' },
})

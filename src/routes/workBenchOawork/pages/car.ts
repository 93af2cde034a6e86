import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { stateField } from '@/records/states'
import { carStatusBadges } from '@/utils/labels'

interface Car extends Filed {
  license_plate: string
  brand: string
  status: number
  driver_id: Id
  phone: string
  next_year_inspect_time: string
  year_inspect_status: string
  next_year_audit_time: string
  year_audit_status: string
  insurance_end_time: string
  insurance_status: string
  /** Only for the search: the same as `insurance_end_time`. */
  end_time: string
}

type DueDate = 'next_year_inspect_time' | 'next_year_audit_time' | 'insurance_end_time'
type DueState = 'year_inspect_status' | 'year_audit_status' | 'insurance_status'
const due = (date: DueDate, state: DueState) => ({
  shows: (car: Car) => car[date] || '无',
  color: (car: Car) => (car[state] === '正常' ? undefined : '#f56c6c'),
})

export default defineRecord<Car>({
  marking: 'car_list',
  name: '车辆',
  api: '/oawork/car',
  right: 'personnel/car/car',
  titles: { form: ['车辆列表新增', '车辆编辑'], approval: '车辆列表' },

  fields: {
    status: stateField('status', carStatusBadges),
    driver_id: { from: 'driver' },
    next_year_inspect_time: due('next_year_inspect_time', 'year_inspect_status'),
    next_year_audit_time: due('next_year_audit_time', 'year_audit_status'),
    insurance_end_time: due('insurance_end_time', 'insurance_status'),
    end_time: { range: ['end_time_start', 'end_time_end'] },
  },

  card: {
    title: 'license_plate',
    rows: [
      { 车辆状态状态: 'status', 车辆品牌: 'brand' },
      { 联系电话: 'phone' },
      { 下次年检: 'next_year_inspect_time', 下次年审: 'next_year_audit_time' },
      { 保险结束日期: 'insurance_end_time' },
      { 所属公司: 'firm_name' },
    ],
  },

  list: { deletes: 'flagged' },
})

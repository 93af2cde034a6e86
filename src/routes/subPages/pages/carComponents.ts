import { definePickers, picker } from '@/records/definePicker'
import type { Id } from '@/records/family'
import { carStatusBadges, driverStatusLabels, labelOf, optionsOf } from '@/utils/labels'

interface Driver {
  id: Id
  driver_name: string
  driving_licence_num: string
  status: number
  driving_licence_status: string
  end_time: string
  driving_license_type: string
  phone: string
  firm_id: Id
  firm_name: string
}

interface Car {
  id: Id
  license_plate: string
  status: number
  brand: string
  phone: string
  next_year_inspect_time: string
  year_inspect_status: string
  next_year_audit_time: string
  year_audit_status: string
  insurance_end_time: string
  insurance_status: string
  firm_id: Id
  firm_name: string
}
type DueDate = 'next_year_inspect_time' | 'next_year_audit_time' | 'insurance_end_time'
type DueState = 'year_inspect_status' | 'year_audit_status' | 'insurance_status'

const due = (date: DueDate, state: DueState) => ({
  shows: (car: Car) => car[date] || '无',
  color: (car: Car) => (car[state] === '正常' ? undefined : '#f56c6c'),
})

export default definePickers({
  driverIdComponents: picker<Driver>({
    title: '驾驶员选择',
    event: 'choose-driverIdComponents',
    url: '/oawork/driver/list',
    shown: 'driver_name',
    card: {
      rows: [
        { 驾驶证编号: 'driving_licence_num' },
        { 驾驶员状态: 'status', 驾驶证状态: 'driving_licence_status' },
        { 有效期到期: 'end_time', 准驾车型: 'driving_license_type' },
        { 手机号: 'phone' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: { status: { options: optionsOf(driverStatusLabels) } },
    search: {
      driver_name: { title: '姓名' },
      phone: { title: '联系电话' },
      driving_licence_num: { title: '驾驶证编号' },
      firm_id: { title: '所属公司' },
      end_time: {
        title: '有效期结束日期',
        kind: 'dateRange',
        range: ['reach_time_start', 'reach_time_end'],
      },
    },
  }),

  carComponents: picker<Car>({
    title: '车辆选择',
    event: 'choose-carComponents',
    url: '/oawork/car/list',
    shown: 'license_plate',
    card: {
      rows: [
        { 车辆状态状态: 'status', 车辆品牌: 'brand' },
        { 联系电话: 'phone' },
        { 下次年检: 'next_year_inspect_time', 下次年审: 'next_year_audit_time' },
        { 保险结束日期: 'insurance_end_time' },
        { 所属公司: 'firm_name' },
      ],
    },
    fields: {
      status: {
        shows: car => labelOf(carStatusBadges, car.status),
        color: car => carStatusBadges[car.status]?.color,
      },
      next_year_inspect_time: due('next_year_inspect_time', 'year_inspect_status'),
      next_year_audit_time: due('next_year_audit_time', 'year_audit_status'),
      insurance_end_time: due('insurance_end_time', 'insurance_status'),
    },
    search: {
      license_plate: { title: '车牌号' },
      brand: { title: '品牌类型' },
      firm_id: { title: '所属公司' },
    },
    filter: { status: 1 },
    body: { expire_status: 0 },
  }),
})

import { type Data, date, day, defineType, files, input, pick, radio, remark, select } from '../define'

/** Where a date stands, in the words that the pages show. */
function stateOf(date: string) {
  if (!date) return ''
  if (date < day()) return '已到期'
  return date < day(30) ? '即将到期' : '正常'
}
/** The lists of what is due ask for 2. */
const due =
  (...states: string[]) =>
  (record: Data, wanted: string) =>
    wanted !== '2' || states.some(state => !['正常', ''].includes(record[state]))

const driver = defineType({
  marking: 'car_driver',
  name: '驾驶员',
  api: '/oawork/driver',
  form: [
    input('driver_name', '姓名', { required: true }),
    radio('sex', '性别', { 1: '男', 2: '女' }, { value: '1' }),
    input('phone', '手机号', { required: true }),
    input('driving_licence_num', '驾驶证编号', { required: true }),
    input('driving_license_type', '准驾车型'),
    date('end_time', '驾照有效期至', { required: true }),
    pick('firm_id', '所属公司', 'firm'),
    remark(),
    files(),
  ],
  state: { status: 0 },
  derived: { driving_licence_status: driver => stateOf(driver.end_time) },
  filters: { expire_status: due('driving_licence_status') },
  seeds: [
    ['丁建平', '13900040001', 'A2', day(900)],
    ['贺小龙', '13900040002', 'C1', day(18)],
    ['石磊', '13900040003', 'B2', day(-12)],
  ].map(([driver_name, phone, driving_license_type, end_time], index) => ({
    driver_name,
    phone,
    driving_license_type,
    end_time,
    driving_licence_num: `32050019850${index + 3}120017`,
    creator: '郑雅文',
  })),
})

const car = defineType({
  marking: 'car_list',
  name: '车辆',
  api: '/oawork/car',
  form: [
    input('license_plate', '车牌号', { required: true }),
    input('brand', '车辆品牌', { required: true }),
    select('status', '车辆状态', { 1: '空闲', 2: '使用中', 3: '维修中' }, { value: '1' }),
    pick('driver_id', '驾驶员', 'car_driver'),
    input('phone', '联系电话'),
    date('next_year_inspect_time', '下次年检'),
    date('next_year_audit_time', '下次年审'),
    date('insurance_end_time', '保险结束日期'),
    pick('firm_id', '所属公司', 'firm'),
    remark(),
    files(),
  ],
  derived: {
    year_inspect_status: car => stateOf(car.next_year_inspect_time),
    year_audit_status: car => stateOf(car.next_year_audit_time),
    insurance_status: car => stateOf(car.insurance_end_time),
  },
  filters: { expire_status: due('year_inspect_status', 'year_audit_status', 'insurance_status') },
  seeds: [
    ['苏E·8K216', '别克商务车', 1, '丁建平', 210],
    ['苏E·3M709', '江铃皮卡', 2, '贺小龙', 12],
    ['苏E·5D338', '福田轻卡', 3, '石磊', -5],
  ].map(([license_plate, brand, status, driver_id, days]) => ({
    license_plate,
    brand,
    status,
    driver_id,
    phone: '0512-60000018',
    next_year_inspect_time: day(Number(days)),
    next_year_audit_time: day(Number(days) + 60),
    insurance_end_time: day(Number(days) + 120),
    creator: '郑雅文',
  })),
})

export default [driver, car]

import {
  type Call,
  type Data,
  date,
  dateRange,
  dateTime,
  day,
  defineType,
  files,
  ids,
  input,
  needApproved,
  needDate,
  pick,
  radio,
  refuse,
  remark,
  select,
} from '../define'

/** The state of a due date, as pages show it. */
function stateOf(date: string) {
  if (!date) return ''
  if (date < day()) return '已到期'
  return date < day(30) ? '即将到期' : '正常'
}
/** A filter by due dates. `wanted` 2: only records with a date that has passed or is near. */
const due =
  (...states: string[]) =>
  (record: Data, wanted: string) =>
    wanted !== '2' || states.some(state => !['正常', ''].includes(record[state]))

/** The approved trips of a car or a driver that haven't ended yet. */
const trips = (call: Call, field: 'car_id' | 'driver_id', id: unknown) =>
  call.all('car_apply', { [field]: id, approve_status: 99 }).filter(({ return_status }) => !return_status)
const isOut = (call: Call, field: 'car_id' | 'driver_id', { id }: Data) =>
  trips(call, field, id).some(({ use_start_time }) => use_start_time <= call.now)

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
  search: ['driver_name', 'phone', 'driving_licence_num', 'firm_id', dateRange('end_time', '驾照有效期至')],
  range: 'end_time',
  derived: {
    status: (driver, call) => Number(isOut(call, 'driver_id', driver)),
    driving_licence_status: driver => stateOf(driver.end_time),
  },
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
    select('status', '车辆状态', { 1: '空闲', 2: '使用中', 3: '维修中' }, { value: '1', required: true }),
    pick('driver_id', '驾驶员', 'car_driver'),
    input('phone', '联系电话'),
    date('next_year_inspect_time', '下次年检'),
    date('next_year_audit_time', '下次年审'),
    date('insurance_end_time', '保险结束日期'),
    pick('firm_id', '所属公司', 'firm'),
    remark(),
    files(),
  ],
  search: ['license_plate', 'brand', 'status', 'driver_id', 'firm_id', dateRange('end_time', '保险结束日期')],
  derived: {
    status: (car, call) => (Number(car.status) === 1 && isOut(call, 'car_id', car) ? 2 : car.status),
    end_time: car => car.insurance_end_time,
    year_inspect_status: car => stateOf(car.next_year_inspect_time),
    year_audit_status: car => stateOf(car.next_year_audit_time),
    insurance_status: car => stateOf(car.insurance_end_time),
  },
  filters: { expire_status: due('year_inspect_status', 'year_audit_status', 'insurance_status') },
  /** "In use" (2) follows from the applications and is stored as free (1). Users only set free or in repair (3). */
  beforeSave(values, call, before) {
    const status = Number(values.status)
    const out = Boolean(before && isOut(call, 'car_id', before))
    if (status === 1 && out) refuse('车辆尚未归还，请先登记还车')
    if (status === 2 && !out) refuse('用车开始后车辆自动变为使用中，请选择空闲或维修中')
    if (status === 2) values.status = 1
  },
  seeds: [
    ['苏E·8K216', '别克商务车', 1, '丁建平', 210],
    ['苏E·3M709', '江铃皮卡', 1, '贺小龙', 12],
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

const application = defineType({
  marking: 'car_apply',
  name: '用车申请',
  api: '/oawork/car_apply',
  approval: true,
  form: [
    input('title', '申请标题', { required: true }),
    pick('car_id', '申请车辆', 'car_list', { required: true }),
    pick('driver_id', '驾驶员', 'car_driver'),
    input('destination', '用车路线', { required: true }),
    dateTime('use_start_time', '用车开始时间', { required: true }),
    dateTime('use_end_time', '用车结束时间', { required: true }),
    remark(),
    files(),
  ],
  search: [
    'title',
    'car_id',
    'driver_id',
    select('return_status', '还车状态', ['待还', '已还']),
    dateRange('use_time', '用车时间'),
    'firm_id',
    'approve_status',
  ],
  range: 'use_start_time',
  names: { car_id: 'license_plate' },
  refers: { return_creator: 'admin_user' },
  state: { return_status: 0, return_time: '', return_remark: '', return_creator: '' },
  limits({ car_id, use_start_time, use_end_time }, call) {
    if (use_end_time < use_start_time) refuse('用车结束时间不能早于开始时间')
    for (const id of ids(car_id)) {
      const { license_plate, status } = call.record('car_list', id)
      if (Number(status) === 3) refuse(`${license_plate}正在维修，请选择其他车辆`)
      // An overdue car can be reserved for later, but not for a time that has already begun.
      const isTaken = (start: string, end: string) =>
        start < use_end_time && (use_start_time < end || use_start_time < call.now)
      const trip = trips(call, 'car_id', id).find(trip => isTaken(trip.use_start_time, trip.use_end_time))
      if (trip) refuse(`${license_plate}已用于「${trip.title}」，请选择其他车辆或时间`)
    }
  },
  actions: {
    return: [
      'personnel/car/apply/return',
      call => {
        const { id, return_time, return_remark = '' } = call.body
        const application = call.record('car_apply', id)
        needApproved(application, '登记还车')
        if (application.return_status) refuse('该车辆已经归还')
        needDate('还车日期', return_time)
        const return_creator = call.session.user
        call.change(application, { return_status: 1, return_time, return_remark, return_creator })
      },
    ],
  },
  seeds: [
    {
      title: '接待建设单位巡检',
      car_id: '苏E·8K216',
      driver_id: '丁建平',
      destination: '公司—临江新城三期—公司',
      use_start_time: `${day(-9)} 08:30:00`,
      use_end_time: `${day(-9)} 17:30:00`,
      return_status: 1,
      return_time: day(-9),
      return_remark: '油箱已加满',
      return_creator: '郑雅文',
      createtime: `${day(-10)} 15:20:00`,
    },
    {
      title: '运送实验小学样板材料',
      car_id: '苏E·3M709',
      driver_id: '贺小龙',
      destination: '公司—云溪区第二实验小学',
      use_start_time: `${day(-1)} 13:00:00`,
      use_end_time: `${day(1)} 18:00:00`,
    },
    {
      title: '前往市住建局报送资料',
      car_id: '苏E·8K216',
      driver_id: '丁建平',
      destination: '公司—市住建局',
      use_start_time: `${day(1)} 09:00:00`,
      use_end_time: `${day(1)} 12:00:00`,
      createtime: `${day(-1)} 16:20:00`,
      approve_status: 1,
    },
  ],
})

export default [driver, car, application]

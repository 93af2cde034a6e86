import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  driverIdComponents: pickerOf(() => import('../../workBenchOawork/pages/driver'), {
    title: '驾驶员选择',
    search: {
      driver_name: { title: '姓名' },
      phone: { title: '联系电话' },
      driving_licence_num: { title: '驾驶证编号' },
      firm_id: { title: '所属公司' },
      createtime: {
        title: '有效期结束日期',
        kind: 'dateRange',
        range: ['reach_time_start', 'reach_time_end'],
      },
    },
  }),

  carComponents: pickerOf(() => import('../../workBenchOawork/pages/car'), {
    title: '车辆选择',
    search: {
      license_plate: { title: '车牌号' },
      brand: { title: '品牌类型' },
      firm_id: { title: '所属公司' },
    },
    offers: { status: 1 },
    body: { expire_status: 0 },
  }),
})

import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id } from '@/records/record'
import { approvalBadge, approved, stateField } from '@/records/states'
import { returnStatusBadges } from '@/utils/labels'

interface CarUse extends Filed {
  title: string
  car_id: Id
  driver_id: Id
  destination: string
  use_time: string
  use_start_time: string
  use_end_time: string
  return_status: number
  return_time: string
  return_remark: string
  return_creator_name: string
}

const right = 'personnel/car/apply'

export default defineRecord<CarUse>({
  marking: 'car_apply',
  name: '用车申请',
  api: '/oawork/car_apply',
  right,
  titles: { list: '用车申请' },

  times: ['use_start_time', 'use_end_time'],
  fields: {
    car_id: { from: 'car' },
    driver_id: { from: 'driver' },
    use_time: { range: ['start_time', 'end_time'] },
    return_status: stateField('return_status', returnStatusBadges),
  },

  card: {
    title: 'title',
    badge: approvalBadge,
    tags: ['return_status'],
    rows: [
      { 申请车辆: 'car_id', 驾驶员: 'driver_id' },
      { 用车路线: 'destination' },
      { 申请人: 'creator_name' },
      { 使用起止时间: ({ use_start_time, use_end_time }) => [use_start_time, use_end_time].join(' - ') },
      { 还车日期: 'return_time' },
      { 所属公司: 'firm_name' },
      { 申请日期: 'createtime' },
    ],
  },

  list: { deletes: 'flagged' },

  detail: {
    blocks: ({ return_status, return_creator_name, return_time, return_remark }) => [
      Boolean(return_status) && {
        title: '还车信息',
        rows: { 还车人: return_creator_name, 还车日期: return_time, 还车备注: return_remark },
      },
    ],
    buttons: [
      {
        text: '还车登记',
        right: `${right}/return`,
        when: approved({ return_status: 0 }),
        opens: 'workBenchOawork/pages/apply/components/applyReturn',
      },
    ],
  },
})

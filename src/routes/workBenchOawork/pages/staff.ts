import { recordApi, wholeList } from '@/api/records'
import { defineRecord } from '@/records/defineRecord'
import type { Filed, Id, Rows } from '@/records/record'
import { completeRecord } from '@/records/shown/completeRecord'
import { approvalBadge } from '@/records/states'
import { labelOf, leaveTypeLabels, yesNoLabels } from '@/utils/labels'

interface Absence extends Filed {
  start_time: string
  end_time: string
  duration: Id
}
interface Leave extends Absence {
  leave_type: number
}
interface LeaveEnd extends Absence {
  source_bills_id: Id
  source_bills_info?: Leave | null
  yet_vacation: number
}

const right = 'personnel/attendance'
const list = { deletes: 'any' } as const
const times = ['start_time', 'end_time'] as const
const badge = approvalBadge

const typeOf = ({ leave_type }: Leave) => labelOf(leaveTypeLabels, leave_type)
const lengthOf = (leave: Leave) => `${typeOf(leave)}_${leave.duration}天`
const titled = (...parts: unknown[]) => parts.join('_')
const rows = (start = '开始时间', end = '结束时间'): Rows<Absence>[] => [
  { [start]: 'start_time' },
  { [end]: 'end_time' },
  { 所属公司: 'firm_name' },
  { 登记人: 'creator_name', 登记时间: 'createtime' },
]

async function approvedLeaves() {
  const asked = { ...wholeList, search_field: { approve_status: 99 } }
  const { list } = await recordApi<Leave>('/oawork/staff_leave').list(asked)
  return list.map(came => {
    const { start_time, end_time } = completeRecord(leave.family, came)
    return { text: titled(lengthOf(came), start_time, end_time), value: came.id }
  })
}

export const leave = defineRecord<Leave>({
  marking: 'staff_leave',
  name: '请假',
  api: '/oawork/staff_leave',
  right,
  times,
  pages: { form: 'leave-form' },

  fields: { leave_type: { shows: typeOf } },

  card: {
    title: leave => titled(leave.creator_name, leave.department_name, lengthOf(leave)),
    badge,
    rows: rows(),
  },

  list,
})

export const leaveEnd = defineRecord<LeaveEnd>({
  marking: 'staff_erase_leave',
  name: '销假',
  api: '/oawork/erase_leave',
  right,
  times,
  pages: { form: 'erase-form' },

  fields: {
    source_bills_id: {
      options: approvedLeaves,
      shows: end => end.source_bills_info && lengthOf(end.source_bills_info),
    },
    yet_vacation: { shows: end => labelOf(yesNoLabels, end.yet_vacation) },
  },

  card: {
    title: end =>
      titled(
        end.creator_name,
        end.department_name,
        `请假${end.source_bills_info?.duration ?? ''}天`,
        `已休${end.duration}天`,
      ),
    badge,
    rows: rows('实际开始时间', '实际结束时间'),
  },

  list,
  form: { approval: 'always' },
})

export const trip = defineRecord<Absence>({
  marking: 'staff_evection',
  name: '出差',
  api: '/oawork/evection',
  right,
  times,
  pages: { form: 'evection-form' },

  card: { title: trip => titled(trip.creator_name, `${trip.duration}天`), badge, rows: rows() },
  list,
  form: { approval: 'always' },
})

export const overtime = defineRecord<Absence>({
  marking: 'staff_overtime',
  name: '加班',
  api: '/oawork/overtime',
  right,
  times,
  pages: { form: 'overtime-form' },

  card: {
    title: work => titled(work.creator_name, work.department_name, `${work.duration}小时`),
    badge,
    rows: rows(),
  },

  list,
  form: { approval: 'always' },
})

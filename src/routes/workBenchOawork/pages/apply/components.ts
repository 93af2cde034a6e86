import { defineEntries } from '@/records/defineEntries'
import type { Id } from '@/records/record'

interface Return {
  id: Id
  return_time: string
  return_remark: string
}

export default defineEntries<Return>({
  applyReturn: {
    title: '还车登记',
    url: '/oawork/car_apply/return',
    starts: {
      api: '/oawork/car_apply',
      values: ({ return_time, return_remark }: Return) => ({ return_time, return_remark }),
    },
    fields: {
      return_time: { title: '还车日期', kind: 'datePicker', required: true },
      return_remark: { title: '备注', kind: 'textarea' },
    },
    sends: ({ id }, entered) => ({ ...entered, id, approve_status: 0 }),
  },
})

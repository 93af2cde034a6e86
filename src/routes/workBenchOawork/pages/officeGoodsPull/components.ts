import { defineEntries } from '@/records/defineEntries'
import type { Id } from '@/records/record'
import { type PullLine, requested } from '../officeGoodsPull'

interface Delivery {
  id: Id
  pull_man_name: string
  remark: string
  deliver_man: Id
  deliver_time: string
  pull_item: PullLine[]
}

export default defineEntries<Delivery>({
  /** Registers that the goods of a requisition were handed out. */
  pullGoods: {
    title: '出库登记',
    url: '/oawork/goods_pull/deliver',
    starts: {
      api: '/oawork/goods_pull',
      values: ({ pull_man_name, remark, deliver_time, pull_item }: Delivery) => ({
        ...{ pull_man_name, remark, deliver_time, pull_item },
      }),
    },
    fields: {
      pull_man_name: { title: '领用人', kind: 'disabledInput' },
      remark: { title: '领用备注', kind: 'textarea', fixed: true },
      deliver_man: { title: '出库登记人', kind: 'userNameSelect', required: true },
      deliver_time: { title: '出库日期', kind: 'datePicker', required: true },
    },
    lines: { pull_item: { ...requested, optional: true } },
    sends: ({ id }, { pull_item: _, ...entered }) => ({ ...entered, id, approve_status: 0 }),
  },
})

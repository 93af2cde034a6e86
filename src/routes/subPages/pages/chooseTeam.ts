import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workBenchLabourservice/pages/team'), {
    title: '班组选择',
    announces: true,
  }),
})

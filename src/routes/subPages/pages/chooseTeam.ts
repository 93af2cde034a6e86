import { definePickers, pickerOf } from '@/records/definePicker'

export default definePickers({
  index: pickerOf(() => import('../../workBenchLabourservice/pages/team'), {
    title: '班组选择',
    event: 'choose-team',
    shown: 'team_name',
    announces: true,
  }),
})

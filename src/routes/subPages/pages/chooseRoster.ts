import { definePickers, pickerOf } from '@/records/definePicker'
import { workerCard, workerSearch } from '../workers'

export default definePickers({
  index: pickerOf(() => import('../../workBenchLabourservice/pages/roster'), {
    title: '工人选择',
    announces: true,
    several: true,
    card: workerCard,
    search: workerSearch,
    filter: { team_id: 0 },
  }),
})

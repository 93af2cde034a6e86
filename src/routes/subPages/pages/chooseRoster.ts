import { definePickers, picker } from '@/records/definePicker'
import { type Worker, workerCard, workerFields, workerSearch } from '../workers'

export default definePickers({
  index: picker<Worker>({
    title: '工人选择',
    event: 'choose-roster',
    url: '/labourservice/roster/list',
    shown: 'worker_name',
    several: true,
    card: workerCard,
    fields: workerFields,
    search: workerSearch,
    filter: { team_id: 0 },
  }),
})

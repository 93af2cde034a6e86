import { definePickers, picker } from '@/records/definePicker'
import { type Worker, workerCard, workerFields, workerSearch } from '../workers'

export default definePickers({
  index: picker<Worker>({
    title: '工人选择',
    url: '/labourservice/project_roster/item',
    announces: true,
    several: true,
    card: workerCard,
    fields: workerFields,
    search: workerSearch,
    flat: true,
    filter: ({ project_id, team_id }) => ({ project_id, team_id, status: 1 }),
  }),
})

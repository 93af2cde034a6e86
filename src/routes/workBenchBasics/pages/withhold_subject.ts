import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '扣款科目',
  api: '/basics/withhold_subject_type',
  tree: true,
  needsStatus: true,
})

import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '其他收入科目',
  api: '/basics/other_inc_subject_type',
  tree: true,
  needsStatus: true,
})

import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '项目收入科目',
  api: '/basics/pro_inc_subject_type',
  tree: true,
  needsStatus: true,
})

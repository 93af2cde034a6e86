import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '其他支出科目',
  api: '/basics/other_exp_subject_type',
  tree: true,
  needsStatus: true,
})

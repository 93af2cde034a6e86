import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '项目支出科目',
  api: '/basics/pro_exp_subject_type',
  tree: true,
  needsStatus: true,
})

import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '暂扣科目',
  api: '/basics/retainage_subject_type',
  tree: true,
  needsStatus: true,
})

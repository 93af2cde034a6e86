import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({
  title: '项目保函类别',
  api: '/basics/backletter_type',
  blank: { wight: 1 },
})

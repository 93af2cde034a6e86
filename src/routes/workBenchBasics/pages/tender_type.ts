import { defineDictionary } from '@/records/defineDictionary'
import { optionsOf, yesNoLabels } from '@/utils/labels'

export default defineDictionary({
  title: '投标项目状态',
  api: '/basics/tender_type',
  body: { kind: 1 },
  fields: ({ name, ...others }) => ({
    name,
    kind: { title: '是否作为开标结果', kind: 'radio', options: optionsOf(yesNoLabels), value: 0 },
    ...others,
  }),
})

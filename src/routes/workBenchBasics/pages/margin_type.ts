import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '保证金类别', api: '/basics/margin_type', blank: { wight: 1 } })

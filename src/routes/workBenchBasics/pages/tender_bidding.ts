import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '招标方式', api: '/basics/bidding_type' })

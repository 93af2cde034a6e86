import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '支付方式', api: '/basics/pay_type', needsStatus: true })

import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '物资类别', api: '/basics/materials_type' })

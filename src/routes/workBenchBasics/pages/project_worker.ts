import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '工人工种类别', api: '/basics/worker_craft_type' })

import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '项目类别', api: '/basics/project_type', needsStatus: true })

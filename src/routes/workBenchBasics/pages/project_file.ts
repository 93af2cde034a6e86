import { defineDictionary } from '@/records/defineDictionary'

export default defineDictionary({ title: '项目资料类别', api: '/basics/project_file_type' })

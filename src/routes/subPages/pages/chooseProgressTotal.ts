import { definePickers, picker } from '@/records/definePicker'
import type { Id } from '@/records/record'

interface MasterSchedule {
  id: Id
  progress_name: string
  project_name: string
  creator_name: string
  compile_time: string
}

export default definePickers({
  index: picker<MasterSchedule>({
    title: '总进度计划选择',
    url: '/project/progress_total/list',
    card: { rows: [{ 项目名称: 'project_name' }, { 编制人: 'creator_name', 编制日期: 'compile_time' }] },
    search: 'progress_write',
  }),
})

import { readApi } from '@/api'
import { recordApi } from '@/api/records'
import type { Choice } from '@/forms/types'
import type { OwnFields } from '@/records/fields'
import type { Amount, Filed, Id } from '@/records/record'
import { dateLib } from '@/utils/dates'

export interface Plan extends Filed {
  project_id: Id
  project_name: string
  project_status: Id
  compile_time: string
  duration: Amount
  plan_start_time: string
  plan_end_time: string
  progress: number
  remark: string
  attachment_id: string
}

export interface Task extends Filed {
  /** The id of the plan. */
  progress_id: Id
  project_id: Id
  project_name: string
  task_name: string
  /** The id of the parent task. */
  pid: Id
  pid_name: string
  start_time: string
  end_time: string
  duration: Amount
  act_start_time: string
  act_end_time: string
  progress: number
  principal: Id
  principal_name: string
  describe: string
  remark: string
  attachment_id: string
  children?: Task[]
}

/** A report on the progress of a task. */
export interface Report extends Filed {
  /** The id of the task. */
  proress_son_id: Id
  start_time: string
  end_time: string
  duration: Amount
  build_days: Amount
  org_progress: Amount
  pla_progress: Amount
  filling_time: string
  this_progress: Amount
  /** Whether the task is on schedule. */
  status: number
  remark: string
  attachment_id: string
}

export const planApi = recordApi<Plan>('/project/progress/total')
export const taskApi = recordApi<Task>('/project/progress/son')

/** The tasks of a plan, as a tree. */
export const listTasks = (filter: { progress_id: Id } & Record<string, Id>) =>
  readApi<Task[]>('/project/progress/son/list', filter)

/** The tasks of a plan as options, except `without` and its subtasks. */
export async function taskChoices(progress_id: Id, without: Id = ''): Promise<Choice[]> {
  const choices = (tasks: readonly Task[]): Choice[] =>
    tasks
      .filter(({ id }) => String(id) !== String(without))
      .map(({ id, task_name, children = [] }) => {
        const below = choices(children)
        return { label: task_name, value: String(id), ...(below.length && { children: below }) }
      })
  return choices(await listTasks({ progress_id }))
}

/** The plan of a project, with its tasks as options. */
export async function findPlan(project_id: Id) {
  const [plan] = (await planApi.list({ search_field: { project_id } })).list
  return plan && { id: plan.id, tasks: await taskChoices(plan.id) }
}

/** The number of days from the first to the last, including both. */
export const daysWith = (first: string, last: string) => dateLib(last).diff(first, 'day') + 1

/** The fields of a task that users enter. */
export const taskFields: OwnFields<Task> = {
  task_name: { title: '任务名称', required: true },
  pid: { title: '上级任务', kind: 'elTreeSelect', value: 0 },
  start_time: { title: '计划开始时间', kind: 'datePicker', required: true },
  end_time: { title: '计划结束时间', kind: 'datePicker', required: true },
  duration: { title: '计划工期（天）', kind: 'disabledInput' },
  principal: { title: '负责人', kind: 'userNameSelect', required: true },
  describe: { title: '计划描述', kind: 'textarea' },
  remark: { title: '备注', kind: 'textarea' },
}

/** The filter for a tree of tasks. Each value is a date range, or several people, joined by ",". */
export interface Entered {
  planned: string
  actual: string
  principal: string
  principal_name: string
}

import { isSame } from '@/forms/choices'
import type { Pickers } from '@/forms/pickerTable'
import type { Fields } from '@/records/fields'
import type { Id } from '@/records/record'
import { labelOf, sexLabels } from '@/utils/labels'
import { type Contracted, contractFields } from '../projectFields'

/* Shared by all records with lines about workers. */

export interface WorkerLine {
  worker_name: Id
  worker_sex: Id
  id_number: Id
  worker_phone: Id
  type_name: Id
}

export const contactColumns = {
  姓名: 'worker_name',
  性别: ({ worker_sex }: { worker_sex: Id }) => labelOf(sexLabels, worker_sex),
  身份证号: 'id_number',
  联系电话: 'worker_phone',
  工种: 'type_name',
} as const

/** The fields that a line takes over from the picked worker. */
export const ofWorker = ({ worker_name, worker_sex, id_number, worker_phone, type_name }: WorkerLine) => ({
  worker_name,
  worker_sex,
  id_number,
  worker_phone,
  type_name,
})

/** A record about the workers of a project, optionally of a single team. */
export interface OfWorkers extends Contracted {
  supplier_name: string
  team_id: Id
  team_name: string
  total_wage_money: string
}
export const workersFields: Fields<OfWorkers> = { ...contractFields, team_id: { from: 'team' } }

/**
 * Buttons that add workers of the project, or workers without a team. The roster of a project can have its own ids:
 * then `roster_id` identifies the worker, so that nobody is added twice.
 */
export function addWorkers<L>(lineOf: (worker: Pickers['worker']['record']) => L) {
  const row = (
    worker: Pickers['worker']['record'] & { roster_id?: Id },
    { item }: { item: readonly { roster_id: Id }[] },
  ) => (item.some(({ roster_id }) => isSame(roster_id, worker.roster_id)) ? [] : lineOf(worker))
  return [
    {
      text: '项目花名册',
      when: ({ project_id }: OfWorkers) => Boolean(project_id),
      from: 'project_worker',
      query: ({ project_id }: OfWorkers) => ({ project_id }),
      row,
    },
    { text: '工人花名册', from: 'worker', row },
  ] as const
}

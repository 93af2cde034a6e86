import type { Card } from '@/records/family'
import type { Fields, OwnFields } from '@/records/fields'
import type { Id } from '@/records/record'
import { optionsOf, sexOptions, workerTypeLabels } from '@/utils/labels'

export interface Worker {
  id: Id
  worker_name: string
  worker_sex: number
  worker_age: number
  id_number: string
  worker_phone: string
  type_name: string
  worer_nature: number
}

export const workerCard = {
  rows: [
    { 性别: 'worker_sex', 年龄: 'worker_age' },
    { 身份证号: 'id_number' },
    { 联系电话: 'worker_phone' },
    { 工种: 'type_name' },
    { 用工性质: 'worer_nature' },
  ],
} satisfies Omit<Card<Worker>, 'title'>

export const workerFields: Fields<Worker> = {
  worker_sex: { options: sexOptions },
  worer_nature: { options: optionsOf(workerTypeLabels) },
}

export const workerSearch: OwnFields<Worker> = {
  worker_name: { title: '姓名' },
  worker_phone: { title: '联系电话' },
  id_number: { title: '身份证号' },
}

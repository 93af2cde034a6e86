import { ref } from 'vue'
import { requestApi } from '@/api'
import { listDictionary } from '@/api/dictionaries'
import type { Choice } from '@/forms/types'
import { toast } from '@/platform/messages'
import type { Id } from '@/records/family'

/** A file in the data bank of a project. */
export interface Datum {
  id: Id
  attachment_id: Id
  /** The type that it is filed under. */
  funds_type: Id
  funds_type_name: string
  filename: string
  fileurl: string
  creator_name: string
}
export interface TypeCount {
  name: string
  sum: number
  is_has: boolean | number
}

const get = async <T>(path: string, id: string) => {
  const url = `/project/datum/${path}/${encodeURIComponent(id)}`
  return (await requestApi<T>({ url, method: 'GET' })).data
}
const post = (path: string, data: object) =>
  requestApi({ url: `/project/datum/${path}`, method: 'POST', data })

export const listDatum = (project: string) => get<Datum[]>('list', project)
export const countDatum = (project: string) => get<TypeCount[]>('statis', project)
/** Adds files, or files them under another type. The others go unnamed: somebody else may be changing them. */
export const updateDatum = (
  project_id: string,
  datum_list: (Pick<Datum, 'attachment_id' | 'funds_type'> & { id?: Id })[],
) => post('update', { project_id, datum_list })
export const deleteDatum = (project_id: string, ids: Id) => post('del', { project_id, ids })

/** The types under which files are filed, as a choice. */
export function useFileTypes() {
  const types = ref<Choice[]>([])
  listDictionary('project_file_type').then(
    entries => {
      types.value = entries.map(({ id, name }) => ({ value: id, text: name }))
    },
    failure => toast(failure.msg ?? '加载失败'),
  )
  return types
}

export const reminderStates = ['未上传', '未办不提醒', '已上传']

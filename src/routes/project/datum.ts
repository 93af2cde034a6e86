import { ref } from 'vue'
import { reasonOf, requestApi } from '@/api'
import { listDictionary } from '@/api/dictionaries'
import type { Choice } from '@/forms/types'
import { toast } from '@/platform/messages'
import type { Attachment, Id } from '@/records/family'

/** A file of a project, filed under a project file type. */
export interface Datum extends Attachment {
  attachment_id: Id
  funds_type: Id
  funds_type_name: string
}
/** The files as lists show them, each with its type below the name. */
export const datumFiles = (list: readonly Datum[] = []): Attachment[] =>
  list.map(datum => ({
    ...datum,
    id: datum.attachment_id,
    type: datum.funds_type,
    typeName: datum.funds_type_name,
  }))

interface TypeCount {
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

type Filed = Pick<Datum, 'attachment_id' | 'funds_type'>
/** Adds files. A server may keep only what it is sent, so the others are named as they are now. */
export async function addDatum(project_id: string, added: Filed[]) {
  const others = (await listDatum(project_id)).map(({ attachment_id, funds_type }) => ({
    attachment_id,
    funds_type,
  }))
  await post('update', { project_id, datum_list: [...added, ...others] })
}
/** Files one under another type. */
export const retypeDatum = (project_id: string, { attachment_id }: Datum, funds_type: Id) =>
  post('update', { project_id, datum_list: [{ attachment_id, funds_type }] })
export const deleteDatum = (project_id: string, attachment_id: Id) =>
  post('del', { project_id, attachment_id })

/** The types under which files are filed, as a choice. */
export function useFileTypes() {
  const types = ref<Choice[]>([])
  listDictionary('project_file_type').then(
    entries => {
      types.value = entries.map(({ id, name }) => ({ value: id, text: name }))
    },
    failure => toast(reasonOf(failure)),
  )
  return types
}

export const reminderStates = ['未上传', '未办不提醒', '已上传']

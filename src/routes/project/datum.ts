import { shallowReactive } from 'vue'
import { readApi, requestApi } from '@/api'
import { listDictionary } from '@/api/dictionaries'
import { isSame } from '@/forms/choices'
import { offerLater } from '@/forms/offerLater'
import type { Offered } from '@/forms/types'
import type { Attachment, Id } from '@/records/record'

/** A file of a project, filed under a project file type. */
export interface Datum extends Attachment {
  attachment_id: Id
  funds_type: Id
  funds_type_name: string
}
/** Converts the files for a file list, which shows the type below the name. */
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

const get = <T>(path: string, id: string) => readApi<T[]>(`/project/datum/${path}/${encodeURIComponent(id)}`)
export const listDatum = (project: string) => get<Datum>('list', project)
export const countDatum = (project: string) => get<TypeCount>('statis', project)

type Filed = Pick<Datum, 'attachment_id' | 'funds_type'>
/**
 * Sends all files with each change, because some servers store exactly what they are sent. Others merge the files of
 * several users, so `removed` names the deleted one.
 */
function writeDatum(project_id: string, files: Filed[], removed?: Id) {
  const datum_list = files.map(({ attachment_id, funds_type }) => ({ attachment_id, funds_type }))
  return requestApi({
    url: '/project/datum/update',
    method: 'POST',
    data: { project_id, datum_list, removed },
  })
}
export const addDatum = async (project: string, added: Filed[]) =>
  writeDatum(project, [...added, ...(await listDatum(project))])
/** Changes the type of a file. */
export async function retypeDatum(project: string, { attachment_id }: Datum, funds_type: Id) {
  const files = await listDatum(project)
  const file = files.find(file => isSame(file.attachment_id, attachment_id))
  if (!file) throw { msg: '文件已被删除' }
  file.funds_type = funds_type
  await writeDatum(project, files)
}
export async function deleteDatum(project: string, { attachment_id }: Datum) {
  const isGone = (file: Datum) => !isSame(file.attachment_id, attachment_id)
  const answer = await writeDatum(project, (await listDatum(project)).filter(isGone), attachment_id)
  if (!(await listDatum(project)).every(isGone)) throw { msg: '服务器没有删除该文件' }
  return answer
}

/** The project file types, as options. */
export function useFileTypes() {
  const types = shallowReactive<Offered>({ options: [] })
  void offerLater(types, async () => {
    const entries = await listDictionary('project_file_type')
    types.options = entries.map(({ id, name }) => ({ value: id, text: name }))
  })()
  return types
}

export const reminderStates = ['未上传', '未办不提醒', '已上传']

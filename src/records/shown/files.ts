import { listIn } from '@/forms/pipeline'
import type { AnyRecord, Attachment } from '../record'
import { isEmpty } from './texts'

/** The files of a file field: those in the `…_list` next to its ids, or those in the field itself. */
export function filesOf(record: AnyRecord, name: string): Attachment[] {
  const beside = record[listKey(name)]
  if (Array.isArray(beside) && beside.length) return beside
  const value = record[name]
  return (Array.isArray(value) ? value : listIn(value)) ?? unnamed(value)
}
export const listKey = (name: string) => name.replace(/(_id)?$/, '_list')

/** Stored files of which only the ids are known. They can't be opened, but stay when others are added. */
const unnamed = (ids: unknown): Attachment[] =>
  String(ids ?? '')
    .split(',')
    .filter(Boolean)
    .map((id, place) => ({ id, filename: `附件${place + 1}`, typeName: '暂时无法查看' }))

/** The images of a field. Their address is in the `…_url` next to the id, in the field itself, or in its files. */
export function imagesOf(record: AnyRecord, name: string): (Partial<Attachment> & { url: string })[] {
  const value = record[name]
  const url = record[`${name}_url`] || (/^https?:/.test(value) && value)
  if (url) return [{ id: value, url }]
  return isEmpty(value)
    ? []
    : filesOf(record, name).map(file => ({ ...file, url: file.fileurl || file.url || '' }))
}

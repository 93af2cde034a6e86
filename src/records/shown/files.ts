import { listIn } from '@/forms/pipeline'
import type { AnyRecord, Attachment } from '../record'
import { isEmpty } from './texts'

/** What a file field shows of a record: the files that stand beside its ids, or those that it holds itself. */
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

/** The image that a field names: its address stands beside the id, or in the field itself. */
export function imagesOf(record: AnyRecord, name: string): (Partial<Attachment> & { url: string })[] {
  const value = record[name]
  const url = record[`${name}_url`] || (/^https?:/.test(value) && value)
  if (url) return [{ id: value, url }]
  return isEmpty(value)
    ? []
    : filesOf(record, name).map(file => ({ ...file, url: file.fileurl || file.url || '' }))
}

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

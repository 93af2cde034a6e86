import type { Attachment } from '@/records/family'
import type { Datum } from '../../../project/datum'

/** The files as lists show them, each with its type below the name. */
export const datumFiles = (list: readonly Datum[] = []): Attachment[] =>
  list.map(datum => ({
    ...datum,
    id: datum.attachment_id,
    type: datum.funds_type,
    typeName: datum.funds_type_name,
  }))

import type { Call, Kind } from './declarations'
import type { Data } from './values'

/** Nobody has to do with it but the one who wrote it, who may change and delete it. */
export const isOwnDraft = ({ session }: Call, { creator, approve_status }: Data) =>
  creator === session.user && isDraft(approve_status)
export const isDraft = (status: unknown) => status === 0 || status === -1

/** The records of a type are open to its module, and to every module whose records choose one of them. */
export const opens = (call: Call, { rights, choosers }: Kind) =>
  call.may(rights.see) || choosers.some(right => call.may(right))

/** Besides, everybody sees what they applied for and what they have to do with in its approval. */
export const sees = (call: Call, kind: Kind, record: Data) =>
  record.creator === call.session.user ||
  call.database.get('SELECT 1 FROM shares WHERE record = ? AND user = ?', record.id, call.session.user) !==
    undefined ||
  (opens(call, kind) && (!kind.shows || Boolean(kind.shows(record, call))))

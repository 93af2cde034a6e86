import type { Call, Kind } from './declarations'
import type { Data } from './values'

/**
 * Whether the user may see other users' records. This needs the right of the type, or one of its `choosers`. Users who
 * may only add records see only their own.
 */
export const opens = (call: Call, { rights, choosers }: Kind) =>
  call.may(rights.see) || (!call.may(rights.add) && choosers.some(right => call.may(right)))

/** Whether the user may see any records of the type, even if only their own. */
export const applies = (call: Call, kind: Kind) => opens(call, kind) || call.may(kind.rights.add)

/** Whether the user created the record, or is involved in its approval. */
const concerns = ({ database, session }: Call, { id, creator }: Data) =>
  creator === session.user ||
  database.get('SELECT 1 FROM shares WHERE record = ? AND user = ?', id, session.user) !== undefined

export const sees = (call: Call, kind: Kind, record: Data) =>
  concerns(call, record) || (opens(call, kind) && (!kind.shows || Boolean(kind.shows(record, call))))

/** The records that the user sees in the list of a type. */
export function shown(call: Call, kind: Kind) {
  const records = call.all(kind.marking)
  const { shows } = kind
  if (!opens(call, kind)) return records.filter(record => concerns(call, record))
  return shows ? records.filter(record => shows(record, call)) : records
}

import type { Call, Kind } from './declarations'
import type { Data } from './values'

/**
 * Whether the user may see the records of others, too. That takes the right of the type, or that of a type whose forms
 * choose from them. Whoever may only add records of the type sees his own.
 */
export const opens = (call: Call, { rights, choosers }: Kind) =>
  call.may(rights.see) || (!call.may(rights.add) && choosers.some(right => call.may(right)))

/** Whether the user may see any: all, or at least his own. */
export const applies = (call: Call, kind: Kind) => opens(call, kind) || call.may(kind.rights.add)

/** Everybody sees what they applied for and what they have to do with in its approval. */
const concerns = ({ database, session }: Call, { id, creator }: Data) =>
  creator === session.user ||
  database.get('SELECT 1 FROM shares WHERE record = ? AND user = ?', id, session.user) !== undefined

export const sees = (call: Call, kind: Kind, record: Data) =>
  concerns(call, record) || (opens(call, kind) && (!kind.shows || Boolean(kind.shows(record, call))))

/** The records of a type that the user finds in its list. */
export function shown(call: Call, kind: Kind) {
  const records = call.all(kind.marking)
  const { shows } = kind
  if (!opens(call, kind)) return records.filter(record => concerns(call, record))
  return shows ? records.filter(record => shows(record, call)) : records
}

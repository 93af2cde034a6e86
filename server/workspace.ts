import { titleOf } from './approval'
import type { Answers, Call } from './declarations'
import { kinds } from './kinds'
import type { Data } from './values'

interface Reference {
  id: number
  type: string
}
const shared = `SELECT records.id, records.type FROM shares JOIN records ON records.id = shares.record
  WHERE shares.user = ? AND shares.kind = ?`
/** Records that wait for the user (0), that the user decided (1), or of which the user has a copy (2). */
const decided = (call: Call, kind: number) =>
  call.database.all<Reference>(shared, call.session.user, kind).flatMap(entry => process(call, entry))
const started = (call: Call) =>
  call.database
    .all<Reference>('SELECT id, type FROM records WHERE creator = ?', call.session.user)
    .flatMap(entry => process(call, entry))

/** A record that goes through approval, as a row of the process lists. */
function process(call: Call, { id, type }: Reference): Data[] {
  const kind = kinds.get(type)
  const record = kind?.approvers.length ? call.find(type, id) : undefined
  if (!kind || !record) return []
  return [
    {
      id,
      process_id: id,
      type,
      type_name: kind.name,
      content: titleOf(kind, record),
      approve_status: record.approve_status,
      from_admin_id: record.creator,
      from_admin_name: record.creator_name,
      createtime: record.createtime,
    },
  ]
}

const messages = (call: Call) =>
  call.database.all<Data>(
    'SELECT id, kind, name, type, record AS process_id, createtime, unread FROM messages WHERE user = ?',
    call.session.user,
  )

const filters = {
  /** Which of the lists is asked for. */
  serach_type: () => true,
  /** One type of the catalogue, not every type whose name begins alike. */
  type: (row: Data, type: string) => row.type === type,
  inform_type: (message: Data, kind: string) => kind === '0' || String(message.kind) === kind,
}
/** The newest first, of whatever type. */
const page = (call: Call, rows: readonly Data[]) =>
  call.page(rows, { ...call.body, sort_field: 'createtime' }, { filters })

export const workspaceCalls: Answers = {
  '/admin/home/msg_total': call => ({
    not_approve: { total: started(call).filter(row => row.approve_status === 1).length },
    not_msg: { total: messages(call).filter(message => message.unread).length },
    not_todo: { total: decided(call, 0).length },
    yes_approve: { total: decided(call, 1).length },
  }),
  '/admin/home/my_inform': call => {
    const newest = { is_publish: 1, page_size: 5, sort_field: 'createtime' }
    const { list } = call.ask('inform_notice', 'list', newest) as { list: Data[] }
    return list.map(({ id, title, createtime }) => ({ id, title, createtime }))
  },
  '/admin/process/list': call => page(call, started(call)),
  '/admin/approve/list': call => page(call, decided(call, Number(call.body.serach_type) || 0)),
  '/system/message/list': call => page(call, messages(call)),
}

import { titleOf } from './approval'
import type { Answers, Call, Kind } from './declarations'
import { kinds } from './kinds'
import { whole } from './search'
import { type Data, ids, only } from './values'

interface Submitted {
  id: number
  type: string
  creator: number
  createtime: string
  approve_status: number
}
const columns = 'id, type, creator, createtime, approve_status'
type Value = string | number

const shared = 'FROM shares WHERE user = ? AND kind = ?'
const own = 'FROM records WHERE creator = ?'
const count = (call: Call, from: string, ...values: Value[]) => ({
  total: call.database.get<{ total: number }>(`SELECT count(*) AS total ${from}`, ...values)?.total ?? 0,
})

/** The requested page, newest first. SQL selects it, because some approvers have tens of thousands of rows. */
function page<Row>(call: Call, columns: string, from: string, ...values: Value[]) {
  const size = whole(call.body.page_size, 10)
  const start = (whole(call.body.page, 1) - 1) * size
  const sql = `SELECT ${columns} ${from} ORDER BY createtime DESC, id DESC LIMIT ? OFFSET ?`
  return { list: call.database.all<Row>(sql, ...values, size, start), ...count(call, from, ...values) }
}

const approved = [...kinds.values()].filter(({ approvers }) => approvers.length).map(({ marking }) => marking)
const nameOf = (call: Call, { id, type }: Submitted) =>
  titleOf(kinds.get(type) as Kind, call.record(type, id))

/** Records that go through approval, as rows of the process lists. */
function processes(call: Call, from: string, ...values: Value[]) {
  const { type, content, from_admin_id, approve_status } = call.body
  let found = from
  const narrow = (column: string, wanted: readonly Value[]) => {
    found += ` AND ${column} IN (SELECT value FROM json_each(?))`
    values.push(JSON.stringify(wanted))
  }
  narrow('type', type ? [type] : approved)
  if (from_admin_id) narrow('creator', ids(from_admin_id))
  if (String(approve_status ?? '')) narrow('approve_status', [Number(approve_status)])
  if (content) {
    // Titles are computed when a record is read, so SQL can't search them.
    const named = call.database
      .all<Submitted>(`SELECT ${columns} ${found}`, ...values)
      .filter(row => nameOf(call, row).includes(content))
    narrow(
      'id',
      named.map(({ id }) => id),
    )
  }
  const { list, total } = page<Submitted>(call, columns, found, ...values)
  return {
    total,
    list: list.map(row => ({
      ...only(row, ['id', 'type', 'approve_status', 'createtime']),
      process_id: row.id,
      type_name: kinds.get(row.type)?.name,
      content: nameOf(call, row),
      from_admin_id: row.creator,
      from_admin_name: call.names('admin_user', row.creator),
    })),
  }
}

export const workspaceCalls: Answers = {
  '/admin/home/msg_total': call => ({
    not_approve: count(call, `${own} AND approve_status = 1`, call.session.user),
    not_msg: count(call, 'FROM messages WHERE user = ? AND unread = 1', call.session.user),
    not_todo: count(call, shared, call.session.user, 0),
    yes_approve: count(call, shared, call.session.user, 1),
  }),
  '/admin/home/my_inform': call => {
    const newest = { is_publish: 1, page_size: 5, sort_field: 'createtime' }
    const { list } = call.ask('inform_notice', 'list', newest) as { list: Data[] }
    return list.map(({ id, title, createtime }) => ({ id, title, createtime }))
  },
  '/admin/process/list': call => processes(call, own, call.session.user),
  // Records that wait for the user (0), that they decided on (1), or of which they have a copy (2).
  '/admin/approve/list': call =>
    processes(
      call,
      `FROM records WHERE id IN (SELECT record ${shared})`,
      call.session.user,
      Number(call.body.serach_type) || 0,
    ),
  '/system/message/list': call =>
    page(
      call,
      'id, kind, name, type, record AS process_id, createtime, unread',
      'FROM messages WHERE user = ? AND ? IN (0, kind)',
      call.session.user,
      Number(call.body.inform_type) || 0,
    ),
}

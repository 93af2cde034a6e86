import { titleOf } from './approval'
import type { Answers, Call } from './declarations'
import { kinds } from './kinds'
import type { Data } from './values'

interface Submitted {
  id: number
  type: string
  creator: number
  createtime: string
  approve_status: number
}
const columns = 'records.id, records.type, records.creator, records.createtime, records.approve_status'
const shared =
  'FROM shares JOIN records ON records.id = shares.record WHERE shares.user = ? AND shares.kind = ?'
const own = 'FROM records WHERE creator = ?'
const count = (call: Call, from: string, ...values: number[]) => ({
  total: call.database.get<{ total: number }>(`SELECT count(*) AS total ${from}`, ...values)?.total ?? 0,
})

/** Records that wait for the user (0), that the user decided (1), or of which the user has a copy (2). */
const decided = (call: Call, kind: number) =>
  processes(call, call.database.all(`SELECT ${columns} ${shared}`, call.session.user, kind))
const started = (call: Call) =>
  processes(call, call.database.all(`SELECT ${columns} ${own}`, call.session.user))

/** Records that go through approval, as rows of the process lists. Most of them are on other pages. */
const processes = (call: Call, records: readonly Submitted[]): Data[] =>
  records.flatMap(({ id, type, creator, createtime, approve_status }) => {
    const kind = kinds.get(type)
    if (!kind?.approvers.length) return []
    return {
      id,
      process_id: id,
      type,
      type_name: kind.name,
      approve_status,
      from_admin_id: creator,
      createtime,
      get content() {
        return titleOf(kind, call.record(type, id))
      },
      get from_admin_name() {
        return call.names('admin_user', creator)
      },
    }
  })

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
  '/admin/process/list': call => page(call, started(call)),
  '/admin/approve/list': call => page(call, decided(call, Number(call.body.serach_type) || 0)),
  '/system/message/list': call => page(call, messages(call)),
}

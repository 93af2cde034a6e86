import { sees } from './access'
import { fileList } from './attachments'
import type { Answers, Call, Kind } from './declarations'
import { kinds } from './kinds'
import { checkMovements } from './ledger'
import { type Data, ids, refuse } from './values'

/** The approval of a record: the steps of the current round, and the history of all rounds. */
interface Flow {
  steps: Step[]
  entries: Entry[]
}
interface Step {
  approve_key: string
  approve_name: string
  users: number[]
  /** 0 ahead, 1 current, 99 done. */
  approve_status: 0 | 1 | 99
  /** Set if an approver has inserted the step. The others come from the record's type. */
  added?: 'is_pre_sign' | 'is_after_sign' | 'is_hand_over'
}
interface Entry extends Remark {
  process_key: string
  approve_status: number
  /** -1 opens a round, 1 ends it. */
  is_over: -1 | 0 | 1
  to: number[]
  approve_sign: string
  discuss: Remark[]
}
interface Remark {
  user: number
  createtime: string
  remark: string
  attachment_id: string
}
/** The result of an action: its code in the history, whether it ends the round, and the record's `approve_status`. */
type Outcome = [noted: number, is_over: Entry['is_over'], record: number]

const flowOf = (call: Call, record: Data): Flow => {
  const { flow } = call.database.get<{ flow: string | null }>(
    'SELECT flow FROM records WHERE id = ?',
    record.id,
  ) ?? { flow: null }
  return flow ? JSON.parse(flow) : { steps: [], entries: [] }
}

/** Checks the type's `limits`. Runs again when a record takes effect: others may have used up a shared limit. */
export function checkLimits(call: Call, kind: Kind, { id }: Data) {
  call.without({ id }, () => kind.limits?.(call.record(kind.marking, id), call))
}
export function takeEffect(call: Call, kind: Kind, record: Data) {
  checkLimits(call, kind, record)
  kind.approved?.(record, call)
}

/** Submits a record to the first approver. */
export function submit(call: Call, kind: Kind, record: Data) {
  checkLimits(call, kind, record)
  checkMovements(call, kind, record)
  const steps = setUp(call, kind)
  if (steps[0]) steps[0].approve_status = 1
  note(call, kind, record, { steps, entries: flowOf(call, record).entries }, [1, -1, 1])
}

/** One step for each approver. If a company has none of these accounts, its founder approves. */
export function setUp(call: Call, kind: Kind): Step[] {
  const users = call.database.all<{ user: number; account: string }>(
    'SELECT user, account FROM accounts WHERE space = ? ORDER BY user',
    call.session.space,
  )
  const approvers = kind.approvers.flatMap(account => users.find(user => user.account === account) ?? [])
  return (approvers.length ? approvers : users.slice(0, 1)).map(({ user }, index) => ({
    approve_key: `step${index + 1}`,
    approve_name: `${call.find('admin_user', user)?.post || '负责人'}审批`,
    users: [user],
    approve_status: 0,
  }))
}
/** The users who get a copy of approved records. */
export const notified = (call: Call) =>
  call.database
    .all<{ user: number }>(
      "SELECT user FROM accounts WHERE space = ? AND account = 'admin'",
      call.session.space,
    )
    .map(({ user }) => user)

function note(call: Call, kind: Kind, record: Data, flow: Flow, [noted, is_over, status]: Outcome) {
  // On submission the body is the record itself, and its remark and files already show with the record.
  const { remark = '', attachment_id = '', approve_sign = '' } = is_over === -1 ? {} : call.body
  const to = flow.steps.find(step => step.approve_status === 1)?.users ?? []
  const user = call.session.user
  flow.entries.push({
    process_key: `${record.id}-${flow.entries.length + 1}`,
    approve_status: noted,
    is_over,
    user,
    to,
    createtime: call.now,
    remark: String(remark),
    attachment_id: String(attachment_id),
    approve_sign: String(approve_sign),
    discuss: [],
  })
  call.database.run('UPDATE records SET flow = ? WHERE id = ?', JSON.stringify(flow), record.id)
  const changed = call.change(record, { approve_status: status })

  // Let users who were asked to approve the record still open it: they have a message that links to it.
  call.database.run('UPDATE OR REPLACE shares SET kind = 3 WHERE record = ? AND kind = 0', record.id)
  share(call, record, to, 0)
  tell(call, kind, changed, noted, to)
  if (status === 99) takeEffect(call, kind, changed)
}

const share = (call: Call, record: Data, users: readonly number[], kind: 0 | 1 | 2) => {
  for (const user of users)
    call.database.run(
      'INSERT OR IGNORE INTO shares (record, user, kind) VALUES (?, ?, ?)',
      record.id,
      user,
      kind,
    )
}

/** Informs the next approvers, and at the end the applicant and those who get a copy. */
function tell(call: Call, kind: Kind, record: Data, noted: number, to: readonly number[]) {
  const title = record.title || record[kind.title]
  const subject = title ? `${kind.name}「${title}」` : titleOf(kind, record)
  call.inform(to, record, `待您审批：${subject}`)
  if (record.approve_status === 99) {
    const copies = notified(call)
    share(call, record, copies, 2)
    call.inform(copies, record, `抄送给您：${subject}`)
  }
  const end = { 99: '已审批通过', [-1]: noted === -3 ? '被退回' : '被驳回' }[record.approve_status as number]
  if (end) call.inform([record.creator], record, `${subject}${end}`)
}

/** The title of a record in messages and lists: its name or theme, else its type and applicant. */
export const titleOf = (kind: Kind, record: Data) =>
  String(record.title || record[kind.title] || `${kind.name}-${record.creator_name}`)

/** The record that an approval call is about. */
function subject(call: Call): [Kind, Data, Flow] {
  // Some pages send a `type` that isn't the record's, so it is looked up by the id.
  const [id = 0] = ids(call.body.process_id)
  const kind = kinds.get(call.typeOf({ id })) ?? refuse('记录不存在或已删除')
  const record = call.record(kind.marking, id)
  if (!sees(call, kind, record)) refuse('没有查看权限')
  return [kind, record, flowOf(call, record)]
}

/** An action of the current approver: `change` updates the steps and returns the result. */
const decision =
  (change: (flow: Flow, at: number, call: Call) => Outcome) =>
  (call: Call): void => {
    const [kind, record, flow] = subject(call)
    // Check this first, to tell the user if the record was recalled or decided on meanwhile.
    call.needSeen(record)
    const at = flow.steps.findIndex(step => step.approve_status === 1)
    const current = flow.steps[at]
    if (record.approve_status !== 1 || !current) refuse('该记录不在审批中')
    if (!current.users.includes(call.session.user)) refuse('还没有轮到您审批，或您已处理过')
    const outcome = change(flow, at, call)
    note(call, kind, record, flow, outcome)
    share(call, record, [call.session.user], 1)
  }

const approve = decision((flow, at, { body }) => {
  const current = flow.steps[at] as Step
  if (String(body.approve_status) === '-1') {
    current.approve_status = 0
    return [-1, 1, -1]
  }
  if (String(body.approve_status) !== '99') refuse('请选择同意或驳回')
  current.approve_status = 99
  const next = flow.steps.find(step => step.approve_status === 0)
  if (!next) return [99, 1, 99]
  next.approve_status = 1
  return [99, 0, 1]
})

const sendBack = decision((flow, at, { body }) => {
  if (body.approve_key === 'start') {
    ;(flow.steps[at] as Step).approve_status = 0
    return [-3, 1, -1]
  }
  const target = earlier(flow).find(step => step.approve_key === body.approve_key) ?? refuse('请选择回退节点')
  const place = flow.steps.indexOf(target)
  flow.steps = flow.steps.filter((step, index) => index <= place || !step.added)
  for (const [index, step] of flow.steps.entries()) if (index >= place) step.approve_status = 0
  target.approve_status = 1
  return [-3, 0, 1]
})

/** The type's own steps before the current one. */
const earlier = ({ steps }: Flow) =>
  steps
    .slice(
      0,
      steps.findIndex(step => step.approve_status === 1),
    )
    .filter(step => !step.added)

/** Inserts a step for the chosen users before or after the current one, and makes it the current one. */
const insertion = (added: NonNullable<Step['added']>, approve_name: string, noted: number) =>
  decision((flow, at, call) => {
    const users = ids(call.body.user_ids).filter(id => call.find('admin_user', id))
    if (!users.length) refuse('请选择审批人')
    const before = added === 'is_pre_sign'
    ;(flow.steps[at] as Step).approve_status = before ? 0 : 99
    const approve_key = `added${flow.entries.length}`
    flow.steps.splice(before ? at : at + 1, 0, { approve_key, approve_name, users, approve_status: 1, added })
    return [noted, 0, 1]
  })

function recall(call: Call) {
  const [kind, record, flow] = subject(call)
  if (record.approve_status !== 1) refuse('该记录不在审批中')
  if (record.creator !== call.session.user) refuse('只有申请人可以撤回')
  for (const step of flow.steps) if (step.approve_status === 1) step.approve_status = 0
  note(call, kind, record, flow, [-2, 1, 0])
}

function discuss(call: Call) {
  const [, record, flow] = subject(call)
  const { process_key, remark = '', attachment_id = '' } = call.body
  const entry = flow.entries.find(entry => entry.process_key === process_key) ?? refuse('审批记录不存在')
  const { user } = call.session
  entry.discuss.push({
    user,
    createtime: call.now,
    remark: String(remark),
    attachment_id: String(attachment_id),
  })
  call.database.run('UPDATE records SET flow = ? WHERE id = ?', JSON.stringify(flow), record.id)
}

/** Phones and browsers can repeat a request if the connection breaks: `once` in `app.ts` ignores the second. */
export const processActions: Answers = {
  '/system/process/approve': approve,
  '/system/process/back_approve': sendBack,
  '/system/process/hand_over': insertion('is_hand_over', '转交', 98),
  '/system/process/pre_sign': insertion('is_pre_sign', '前加签', 97),
  '/system/process/aft_sign': insertion('is_after_sign', '后加签', 96),
  '/system/process/recall_approve': recall,
  '/system/process/discuss': discuss,
}
export const processCalls: Answers = {
  '/system/process/may_node': call => [
    ...earlier(subject(call)[2]).map(({ approve_name, approve_key }) => ({ approve_name, approve_key })),
    { approve_name: '发起人', approve_key: 'start' },
  ],
}

/** The history and the steps in the format of the app. */
export function progress(call: Call, record: Data, type: string) {
  const { steps, entries } = flowOf(call, record)
  const said = ({ createtime, remark, attachment_id }: Remark) => ({
    createtime,
    remark,
    attachment_id,
    attachment_list: fileList(call, attachment_id),
  })
  return {
    process_node: entries.map(({ user, to, discuss, ...entry }, index) => ({
      ...entry,
      ...said({ user, ...entry }),
      id: index + 1,
      firm_id: record.firm_id,
      type,
      process_id: record.id,
      from_admin_info: people(call, [user]),
      to_admin_info: people(call, to),
      approve_sign_url: fileList(call, entry.approve_sign)[0]?.url ?? '',
      approve_discuss: {
        total: discuss.length,
        list: discuss.map(remark => ({ ...said(remark), creator_info: people(call, [remark.user]) })),
      },
    })),
    approve_node: steps.map(({ users, added, ...step }) => ({
      ...step,
      admin_user: people(call, users),
      is_pre_sign: Number(added === 'is_pre_sign'),
      is_after_sign: Number(added === 'is_after_sign'),
      is_hand_over: Number(added === 'is_hand_over'),
    })),
  }
}

export const people = (call: Call, users: readonly number[]) =>
  users.flatMap(id => {
    const user = call.find('admin_user', id)
    return user ? { id, username: user.username, photo_url: user.photo_url } : []
  })

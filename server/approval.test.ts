// @vitest-environment node
import { expect, test } from 'vitest'
import type { Push } from './call'
import type { Data } from './define'
import { startTrial } from './server.trial'

const pushes: Push[] = []
const trial = await startTrial({ push: message => pushes.push(message) })
type User = Awaited<ReturnType<typeof trial.as>>
const users: { [account: string]: User } = {}
for (const account of ['admin', 'staff', 'manager', 'director', '13800010005', '13800010024'])
  users[account] = await trial.as(account)
const by = (account: string) => users[account] as User

let count = 0
/** A new project that the staff has submitted. */
async function submitted() {
  const project_name = `审批试验${++count}`
  const { data } = await by('staff')('/project/project/add', { id: '', project_name, approve_status: 1 })
  return data.id as number
}
const act = (who: string, id: number, action: string, more: object = {}) =>
  by(who)(`/system/process/${action}`, {
    firm_id: 1,
    type: 'project_list',
    process_id: id,
    remark: '',
    attachment_id: '',
    approve_sign: '',
    ...more,
  })
const look = async (id: number): Promise<Data> => (await by('staff')(`/project/project/look/${id}`)).data
const agree = { approve_status: 99 }
const someone = { user_ids: () => String(by('13800010005').id) }

type Tap = [who: string, action: string, more?: object]
const toSomeone = (who: string, action: string): Tap => [who, action, someone]

test.each<[string, Tap[], state: string]>([
  // State: approve_status | steps (+ if inserted) | code and is_over of the last entry, next approvers
  ['submit', [], '1 | 1 0 | 1 -1 王建国'],
  ['approve', [['manager', 'approve', agree]], '1 | 99 1 | 99 0 陈志远'],
  [
    'approve the last step',
    [
      ['manager', 'approve', agree],
      ['director', 'approve', agree],
    ],
    '99 | 99 99 | 99 1 ',
  ],
  ['reject', [['manager', 'approve', { approve_status: -1 }]], '-1 | 0 0 | -1 1 '],
  ['send back to the applicant', [['manager', 'back_approve', { approve_key: 'start' }]], '-1 | 0 0 | -3 1 '],
  ['hand over', [toSomeone('manager', 'hand_over')], '1 | 99 +1 0 | 98 0 刘婷'],
  ['sign before', [toSomeone('manager', 'pre_sign')], '1 | +1 0 0 | 97 0 刘婷'],
  [
    'approve the step inserted before',
    [toSomeone('manager', 'pre_sign'), ['13800010005', 'approve', agree]],
    '1 | +99 1 0 | 99 0 王建国',
  ],
  ['sign after', [toSomeone('manager', 'aft_sign')], '1 | 99 +1 0 | 96 0 刘婷'],
  [
    'approve the step inserted after',
    [toSomeone('manager', 'aft_sign'), ['13800010005', 'approve', agree]],
    '1 | 99 +99 1 | 99 0 陈志远',
  ],
  [
    'send back to a step, and remove those inserted after it',
    [
      toSomeone('manager', 'hand_over'),
      ['13800010005', 'approve', agree],
      ['director', 'back_approve', { approve_key: 'step1' }],
    ],
    '1 | 1 0 | -3 0 王建国',
  ],
  ['recall', [['staff', 'recall_approve']], '0 | 0 0 | -2 1 '],
])('%s', async (_, taps, state) => {
  const id = await submitted()
  for (const [who, action, more] of taps) {
    const body = more === someone ? { user_ids: someone.user_ids() } : more
    expect(await act(who, id, action, body)).toMatchObject({ code: 200 })
  }
  const { approve_status, approve_node, process_node } = await look(id)
  const steps = approve_node.map(
    (step: Data) =>
      (step.is_pre_sign || step.is_after_sign || step.is_hand_over ? '+' : '') + step.approve_status,
  )
  const last = process_node.at(-1)
  const next = last.to_admin_info.map((user: Data) => user.username)
  expect(`${approve_status} | ${steps.join(' ')} | ${last.approve_status} ${last.is_over} ${next}`).toBe(
    state,
  )
})

test.each<[string, Tap, RegExp]>([
  ['an approver whose turn it isn’t', ['director', 'approve', agree], /没有轮到您/],
  ['an applicant who approves', ['staff', 'approve', agree], /没有轮到您/],
  ['a decision without a result', ['manager', 'approve', { approve_status: '' }], /同意或驳回/],
  ['a handover to nobody', ['manager', 'hand_over', { user_ids: '' }], /选择审批人/],
  ['approvers who don’t exist', ['manager', 'pre_sign', { user_ids: '7,abc' }], /选择审批人/],
  ['sending back to a later step', ['manager', 'back_approve', { approve_key: 'step2' }], /回退节点/],
  ['a recall by an approver', ['manager', 'recall_approve'], /只有申请人/],
])('refuses %s', async (_, [who, action, more], reason) => {
  const id = await submitted()
  expect(await act(who, id, action, more)).toMatchObject({ code: 0, msg: expect.stringMatching(reason) })
  expect((await look(id)).approve_status).toBe(1)
})

test('a record in approval can’t be changed or deleted, and a double tap approves it only once', async () => {
  const id = await submitted()
  const own = await by('staff')('/project/project/edit', { id, project_name: '改名' })
  expect(own).toMatchObject({ code: 0, msg: '审批中的记录不能修改，请先撤回' })
  expect(await by('admin')('/project/project/del', { ids: id })).toMatchObject({ code: 0 })

  expect(await act('manager', id, 'approve', agree)).toMatchObject({ code: 200 })
  expect(await act('manager', id, 'approve', agree)).toMatchObject({ code: 200 })
  expect((await look(id)).process_node).toHaveLength(2)
  expect(await act('manager', id, 'approve', { ...agree, remark: '再次' })).toMatchObject({ code: 0 })
})

test('changes and decisions are refused if the record has changed since the user saw it', async () => {
  const id = await submitted()
  const seen = await look(id)
  await act('staff', id, 'recall_approve')
  expect(await act('manager', id, 'approve', { ...agree, version: seen.version })).toMatchObject({
    code: 409,
  })
  const edit = (version: unknown) =>
    by('staff')('/project/project/edit', { ...seen, version, project_name: '改大了', approve_status: 1 })
  expect(await edit(seen.version)).toMatchObject({ code: 409 })
  expect(await edit((await look(id)).version)).toMatchObject({ code: 200 })
  const decide = (version: unknown) => act('manager', id, 'approve', { ...agree, version })
  expect(await decide(seen.version)).toMatchObject({ code: 409, msg: expect.stringMatching(/已被修改/) })
  expect((await look(id)).approve_status).toBe(1)
  expect(await decide((await look(id)).version)).toMatchObject({ code: 200 })
})

test.each<[string, Tap]>([
  ['another approver has decided', ['13800010005', 'approve', agree]],
  ['the applicant has recalled it', ['staff', 'recall_approve']],
])('an approver can still open the record when %s', async (_, [who, action, more]) => {
  const [start_time, end_time] = ['2026-05-02 09:00:00', '2026-05-02 18:00:00']
  const leave = { leave_type: 3, start_time, end_time, duration: 1, approve_status: 1 }
  const { id } = (await by('staff')('/oawork/staff_leave/add', leave)).data
  const asked = by('13800010024')
  const read = () => asked(`/oawork/staff_leave/look/${id}`)
  const unread = async () => (await asked('/admin/home/msg_total')).data.not_msg.total
  expect(await read()).toMatchObject({ code: 0, msg: '没有查看权限' })
  const before = await unread()
  await act('manager', id, 'hand_over', { user_ids: `${asked.id},${by('13800010005').id}` })
  const { version } = (await by('staff')(`/oawork/staff_leave/look/${id}`)).data
  expect(await act(who, id, action, more)).toMatchObject({ code: 200 })

  const late = await act('13800010024', id, 'approve', { ...agree, version })
  expect(late).toMatchObject({ code: 409, msg: expect.stringMatching(/已被修改/) })
  expect(await unread()).toBe(before + 1)
  expect(await read()).toMatchObject({ code: 200 })
  expect(await unread()).toBe(before)
})

test('an approval updates to-dos, copies, messages, counters and notifications', async () => {
  const counts = async (who: string) =>
    Object.fromEntries(
      Object.entries<Data>((await by(who)('/admin/home/msg_total')).data).map(([key, { total }]) => [
        key,
        total,
      ]),
    )
  const rows = async (who: string, serach_type: number) =>
    (await by(who)('/admin/approve/list', { page: 1, page_size: 50, serach_type })).data.list.map(
      (r: Data) => r.id,
    )
  await by('manager')('/admin/user/bind_cid', { client_id: 'phone-1' })
  const before = { manager: await counts('manager'), staff: await counts('staff') }

  const id = await submitted()
  expect(pushes.at(-1)).toMatchObject({ device: 'phone-1', type: 'project_list', process_id: id })
  expect(await rows('manager', 0)).toContain(id)
  expect(await counts('manager')).toMatchObject({
    not_todo: before.manager.not_todo + 1,
    not_msg: before.manager.not_msg + 1,
  })
  await by('manager')(`/project/project/look/${id}`)
  expect((await counts('manager')).not_msg).toBe(before.manager.not_msg)

  await act('manager', id, 'approve', agree)
  await act('director', id, 'approve', agree)
  expect(await rows('manager', 0)).not.toContain(id)
  expect(await rows('manager', 1)).toContain(id)
  expect(await rows('admin', 2)).toContain(id)
  expect(await counts('staff')).toMatchObject({
    not_approve: before.staff.not_approve,
    not_msg: before.staff.not_msg + 1,
  })
})

test('a comment is listed with the entry it belongs to', async () => {
  const id = await submitted()
  await act('manager', id, 'approve', agree)
  const { process_key } = (await look(id)).process_node[0]
  expect(
    await act('director', id, 'discuss', { process_key, remark: '请补充图纸', attachment_list: [] }),
  ).toMatchObject({ code: 200 })
  const [first, second] = (await look(id)).process_node
  expect(first.approve_discuss).toMatchObject({
    total: 1,
    list: [{ remark: '请补充图纸', creator_info: [{ username: '陈志远' }] }],
  })
  expect(second.approve_discuss.total).toBe(0)
})

test('the status of a project can’t be changed if it is no longer the one that the user saw', async () => {
  const id = await submitted()
  const begin = () =>
    by('staff')('/project/project/status', {
      project_id: id,
      original_status: 0,
      change_status: 1,
      change_time: '2026-05-02',
    })
  expect(await begin()).toMatchObject({ code: 0 })
  await act('manager', id, 'approve', agree)
  await act('director', id, 'approve', agree)
  expect(await begin()).toMatchObject({ code: 200 })
  expect(await begin()).toMatchObject({ code: 409 })
})

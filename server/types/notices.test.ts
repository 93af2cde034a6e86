// @vitest-environment node
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp } from '../app'
import { type Data, day } from '../define'
import { newFolder, password, startTrial } from '../server.trial'

const company = { dataDir: newFolder(), seeds: ['inform_notice'] }
const trial = await startTrial(company)

const notice = (values: Data) => ({
  title: '停水通知',
  content: '<p>明日停水</p>',
  notice_type: 1,
  notice_object: '',
  notice_mode: 0,
  notice_time: '',
  is_publish: 1,
  ...values,
})
/** Whether a user finds a notice on the home tab, in the list, on its page and among the messages. */
async function found(account: string, id: number) {
  const call = await trial.as(account)
  const holds = (rows: Data[], key: string) => rows.some(row => row[key] === id)
  return {
    home: holds((await call('/admin/home/my_inform')).data, 'id'),
    list: holds((await call('/oawork/inform/list', { page: 1, page_size: 50 })).data.list, 'id'),
    message: holds((await call('/system/message/list', { page: 1, page_size: 50 })).data.list, 'process_id'),
    page: (await call(`/oawork/inform/look/${id}`)).code === 200,
  }
}
const all = { home: true, list: true, message: true, page: true }
const nothing = { home: false, list: false, message: false, page: false }

test('a notice reaches its readers once it is published and its time has come', async () => {
  const admin = await trial.as('admin')
  const [staff, manager, director] = await Promise.all(['staff', 'manager', 'director'].map(trial.as))
  const { department_id } = (await admin(`/admin/user/look/${staff?.id}`)).data
  const add = async (values: Data) => (await admin('/oawork/inform/add', notice(values))).data.id

  for (const [values, reached, missed] of [
    [{}, ['staff', 'director'], []],
    [{ is_publish: 0 }, [], ['staff']],
    [{ notice_mode: 1, notice_time: `${day(1)} 09:00:00` }, [], ['staff']],
    [{ notice_type: 2, notice_object: '2' }, ['13800010020'], ['staff']],
    [{ notice_type: 3, notice_object: `${department_id}` }, ['staff', 'manager'], ['director']],
    [{ notice_type: 4, notice_object: `${manager?.id},${director?.id}` }, ['manager', 'director'], ['staff']],
  ] as [Data, string[], string[]][]) {
    const id = await add(values)
    for (const account of reached) expect(await found(account, id), account).toEqual(all)
    for (const account of missed) expect(await found(account, id), account).toEqual(nothing)
  }
  expect(await admin('/oawork/inform/add', notice({ notice_type: 3 }))).toMatchObject({ code: 0 })
})

test('only its author can publish a draft, and its readers are notified once', async () => {
  const [admin, staff] = await Promise.all([trial.as('admin'), trial.as('staff')])
  const { id } = (await admin('/oawork/inform/add', notice({ is_publish: 0 }))).data
  const publish = (call: typeof admin, values: Data = {}) =>
    call('/oawork/inform/edit', { id, ...notice(values) })
  expect(await publish(staff)).toMatchObject({ code: 0 })
  expect(await publish(admin)).toMatchObject({ code: 200 })
  expect(await publish(admin, { title: '停电通知' })).toMatchObject({ code: 200 })

  const messages = (await staff('/system/message/list', { page: 1, page_size: 50 })).data.list
  expect(messages.filter((message: Data) => message.process_id === id)).toHaveLength(1)
  expect((await staff(`/oawork/inform/look/${id}`)).data).toMatchObject({
    title: '停电通知',
    btn: { is_edit: false, is_del: false },
  })
})

test('a notice with a time notifies its readers once at that time, even after a restart of the server', async () => {
  const [admin, staff] = await Promise.all([trial.as('admin'), trial.as('staff')])
  const timed = notice({ notice_mode: 1, notice_time: `${day(1)} 09:00:00` })
  const { id } = (await admin('/oawork/inform/add', timed)).data
  const restart = () => createApp({ ...company, defaultPassword: password }).close()
  const told = async () => {
    const { list } = (await staff('/system/message/list', { page: 1, page_size: 50 })).data
    return list.filter((message: Data) => message.process_id === id).length
  }
  restart()
  expect(await told()).toBe(0)
  for (let newer = 0; newer < 5; newer++) await admin('/oawork/inform/add', notice({}))
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse(`${day(1)} 09:00:00`) })
  onTestFinished(() => void vi.useRealTimers())
  restart()
  restart()
  expect(await told()).toBe(1)
  expect(await found('staff', id)).toEqual(all)
})

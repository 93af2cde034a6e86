// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['staff_leave', 'staff_overtime', 'staff_evection'] })

const approved = { page: 1, page_size: 100, search_field: { approve_status: 99 } }

test('employees see their own leave, and staff managers see all', async () => {
  const leaves = async (account: string): Promise<Data[]> =>
    (await (await trial.as(account))('/oawork/staff_leave/list', approved)).data.list
  const applicants = (found: Data[]) => new Set(found.map(({ creator_name }) => creator_name))
  expect(applicants(await leaves('staff'))).toEqual(new Set(['李晓峰']))
  const all = await leaves('13800010008')
  expect(applicants(all).size).toBe(3)

  // Users can't read the leave of others by ending it, or by naming an id that doesn't exist yet.
  const foreign = all.find(({ creator_name }) => creator_name === '罗军')
  const staff = await trial.as('staff')
  const end = (source_bills_id: unknown) => staff('/oawork/erase_leave/add', { source_bills_id })
  expect(await end(foreign?.id)).toMatchObject({ code: 0, msg: '没有查看请假单的权限' })
  expect(await end(9999)).toMatchObject({ code: 0, msg: '请假单已被删除，请重新选择' })
})

test('leave ends once, and only after it was approved', async () => {
  const staff = await trial.as('staff')
  const leaves = (await staff('/oawork/staff_leave/list', { search_field: {} })).data.list
  const end = (status: number, more: Data = {}) =>
    staff('/oawork/erase_leave/add', {
      source_bills_id: leaves.find((leave: Data) => leave.approve_status === status).id,
      start_time: '2026-03-02 09:00:00',
      end_time: '2026-03-03 18:00:00',
      duration: '2',
      approve_status: 1,
      ...more,
    })
  expect(await end(1)).toMatchObject({ code: 0, msg: '审批通过的请假才能销假' })
  expect(await end(99, { end_time: '2026-03-01 18:00:00' })).toMatchObject({ code: 0 })
  expect(await end(99, { duration: '2.5' })).toMatchObject({ code: 0, msg: '实际休假天数超过了起止时间' })
  expect(await end(99, { approve_status: 0 })).toMatchObject({ code: 200 })
  expect(await end(99)).toMatchObject({ code: 200 })
  expect(await end(99)).toMatchObject({ code: 0, msg: '该请假已提交销假' })
})

test('the pictures and files of fields that the company has added can be opened', async () => {
  const staff = await trial.as('staff')
  const body = new FormData()
  body.append('file', new File(['路线'], '路线.png', { type: 'image/png' }))
  const upload = await fetch(`${trial.url}/basics/file/upload`, {
    ...{ method: 'POST', body, headers: { Token: staff.token } },
  })
  const { data: file } = (await upload.json()) as Data
  const trip = { start_time: '2026-03-02 09:00', end_time: '2026-03-03 18:00', duration: 2 }
  const { data } = await staff('/oawork/evection/add', { ...trip, map: file.id, invitation: `${file.id}` })
  const found = (await staff(`/oawork/evection/look/${data.id}`)).data
  expect([found.map_url, found.invitation_list]).toEqual([
    file.url,
    [expect.objectContaining({ id: file.id })],
  ])
})

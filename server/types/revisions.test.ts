// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from '../define'
import { startTrial } from '../server.trial'

const trial = await startTrial({ seeds: ['project_update', 'tender_update'] })

test.each([
  ['/project/project', 'project_update', 'project_id', 'project_money'],
  ['/tender/project', 'tender_update', 'tender_id', 'contract_money'],
])('revisions of %s change only what they revise, once they are approved', async (api, type, of, money) => {
  const staff = await trial.as('staff')
  const { data } = await staff(`${api}/list`, { page: 1, page_size: 1, search_field: { approve_status: 99 } })
  const { id, btn, ...before } = data.list[0]
  const look = async (): Promise<Data> => (await staff(`${api}/look/${id}`)).data
  const revise = async (changes: Data) => {
    const values = { ...before, ...changes, [of]: id, update_explain: '补充协议', approve_status: 1 }
    return (await staff(`${api}/update/add`, values)).data.id
  }
  const revisions = [await revise({ [money]: '1234.50' }), await revise({ remark: '已核对' })]
  expect(await look()).toMatchObject({ [money]: before[money], remark: before.remark })

  for (const revision of revisions) expect(await trial.approve(type, revision)).toMatchObject({ code: 200 })
  const after = await look()
  expect(after).toMatchObject({ [money]: '1234.50', remark: '已核对', principal: before.principal })
  expect(after.update_list.slice(0, 2).map((revision: Data) => revision.id)).toEqual(revisions.toReversed())
})

// These two accounts only see the records because their own forms refer to them.
test.each([
  ['/project/project', '13800010016'],
  ['/tender/project', '13800010012'],
])('a revision of %s is only offered to users who can make one', async (api, other) => {
  const offered = async (account: string) => {
    const user = await trial.as(account)
    const { data } = await user(`${api}/list`, {
      page: 1,
      page_size: 1,
      search_field: { approve_status: 99 },
    })
    return data.list[0].btn.is_update
  }
  expect([await offered('staff'), await offered(other)]).toEqual([true, false])
})

test('fields that a revision doesn’t change follow the project, and an outdated revision is refused', async () => {
  const api = '/project/project'
  const [staff, manager] = [await trial.as('staff'), await trial.as('manager')]
  const search_field = { approve_status: 99, project_status: 0 }
  const { id } = (await staff(`${api}/list`, { page: 1, page_size: 1, search_field })).data.list[0]
  const look = async (of = '', record = id): Promise<Data> => (await staff(`${api}${of}/look/${record}`)).data
  const shown = await look()
  const save = (values: Data) =>
    staff(`${api}/update/${values.id === id ? 'add' : 'edit'}`, {
      ...values,
      project_id: id,
      update_explain: '补充',
    })
  const change = { project_id: id, original_status: 0, change_status: 1, change_time: '2026-05-02' }
  await manager(`${api}/status`, change)
  expect(await save({ ...shown, remark: '已核对' })).toMatchObject({ code: 409 })
  const { data } = await save({ ...(await look()), remark: '已核对' })

  const other = await save({ ...(await look()), project_money: '1234.50', approve_status: 1 })
  await trial.approve('project_update', other.data.id)
  const revision = await look('/update', data.id)
  expect(revision).toMatchObject({ project_money: '1234.50', project_status: 1, remark: '已核对' })
  await save({ ...revision, approve_status: 1 })

  const { version } = await look('/update', data.id)
  await manager(`${api}/status`, { ...change, original_status: 1, change_status: 2 })
  const decision = { type: 'project_update', process_id: data.id, approve_status: 99 }
  expect(await manager('/system/process/approve', { ...decision, version })).toMatchObject({ code: 409 })
  await trial.approve('project_update', data.id)
  expect(await look()).toMatchObject({ project_money: '1234.50', project_status: 2, remark: '已核对' })
})

// @vitest-environment node
import { expect, test } from 'vitest'
import type { Data } from './define'
import { startTrial } from './server.trial'

const trial = await startTrial()
const admin = await trial.as('admin')

const look = async (api: string, id: unknown): Promise<Data> => (await admin(`${api}/look/${id}`)).data
const first = async (api: string): Promise<Data> =>
  (await admin(`${api}/list`, { page: 1, page_size: 1, search_field: {} })).data.list[0]

test('a renewed labour contract keeps its earlier terms', async () => {
  const signed = await admin('/admin/sign/list', { page: 1, page_size: 1, is_contract: 1 })
  const { record_list, version: _, ...contract } = await look('/admin/sign', signed.data.list[0].contract_id)
  const { start_time, end_time } = contract
  await admin('/admin/sign/edit', { ...contract, remark: '补签保密协议' })
  await admin('/admin/sign/edit', { ...contract, start_time: end_time, end_time: '2035-02-28' })
  const renewed = await look('/admin/sign', contract.id)
  expect(renewed).toMatchObject({ start_time: end_time, end_time: '2035-02-28' })
  expect(renewed.record_list).toEqual([
    expect.objectContaining({ start_time, end_time, creator_name: '周明远' }),
    ...record_list,
  ])
})

test.each([
  ['pass', ({ id }: Data) => ({ id, password: 'new one' })],
  ['edit', (account: Data) => ({ ...account, password: 'another' })],
])('a password change by %s is recorded, but not the old password', async (path, body) => {
  const api = '/licensecert/cert_account'
  const before = await look(api, (await first(api)).id)
  expect(await admin(`${api}/${path}`, body(before))).toMatchObject({ code: 200 })
  const after = await look(api, before.id)
  expect(after.account_record).toHaveLength(before.account_record.length + 1)
  expect(JSON.stringify(after)).not.toContain(before.password)
})

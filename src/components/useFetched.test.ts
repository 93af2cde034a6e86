import { expect, test, vi } from 'vitest'
import { toast } from '@/platform/messages'
import { useFetched } from './useFetched'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))

test('a page keeps what it shows while there is no network, but not a record that has gone', async () => {
  const record = { name: '年假' }
  const fetch = vi.fn(async () => record)
  const { data, problem, load } = useFetched(fetch, { once: true })
  await vi.waitFor(() => expect(data.value).toBe(record))
  fetch.mockRejectedValueOnce({ msg: '请检查服务器地址' })
  await load()
  expect([data.value, problem.value]).toEqual([record, undefined])
  expect(toast).toHaveBeenCalledWith('请检查服务器地址')
  fetch.mockRejectedValueOnce({ msg: '记录不存在或已删除' })
  await load()
  expect([data.value, problem.value]).toEqual([undefined, '记录不存在或已删除'])
})

import { expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { requestApi } from '@/api'
import { toast } from '@/platform/messages'
import { useFetched } from './useFetched'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))

test('content stays without a network, unless it may have changed, was deleted, or other content was asked for', async () => {
  const record = { name: '年假' }
  const fetch = vi.fn(async () => record)
  const { data, problem, load, refresh } = useFetched(fetch, { once: true })
  await vi.waitFor(() => expect(data.value).toBe(record))
  fetch.mockRejectedValueOnce({ msg: '请检查服务器地址' })
  await refresh()
  expect([data.value, problem.value]).toEqual([record, undefined])
  expect(toast).toHaveBeenCalledExactlyOnceWith('请检查服务器地址')
  // When the user comes back to the page, `refresh` may run before `load` is answered.
  for (const ask of [[load], [load, refresh]]) {
    fetch
      .mockRejectedValueOnce({ msg: '请检查服务器地址' })
      .mockRejectedValueOnce({ msg: '请检查服务器地址' })
    await Promise.all(ask.map(ask => ask()))
    expect([data.value, problem.value]).toEqual([undefined, '请检查服务器地址'])
    fetch.mockReset().mockResolvedValue(record)
    await load()
  }
  vi.stubGlobal('fetch', async () => ({ text: async () => '{"code":200}' }))
  await requestApi({ url: '/oawork/staff_leave/edit', method: 'POST' })
  fetch.mockRejectedValueOnce({ msg: '请检查服务器地址' })
  await refresh()
  expect([data.value, problem.value]).toEqual([undefined, '请检查服务器地址'])
  expect(toast).toHaveBeenCalledOnce()
  await refresh()
  expect(data.value).toBe(record)
  fetch.mockRejectedValueOnce({ msg: '记录不存在或已删除' })
  await refresh()
  expect([data.value, problem.value]).toEqual([undefined, '记录不存在或已删除'])
})

test('a failure after the page has closed is not shown', async () => {
  vi.mocked(toast).mockClear()
  const fetch = vi.fn(async () => ({ name: '年假' }))
  const page = effectScope()
  const { data, refresh } = page.run(() => useFetched(fetch, { once: true })) as ReturnType<typeof useFetched>
  await vi.waitFor(() => expect(data.value).toBeTruthy())
  fetch.mockRejectedValueOnce({ msg: '请检查服务器地址' })
  const refreshing = refresh()
  page.stop()
  await refreshing
  expect(toast).not.toHaveBeenCalled()
})

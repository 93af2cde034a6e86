import { expect, test, vi } from 'vitest'
import { loadCode } from './loadCode'

test.each([
  ['after 20 s on a fast connection', () => Promise.resolve(new Response('<html>')), 20],
  ['after 60 s on a slow connection', () => Promise.reject(new Error('late')), 60],
])('a lost request for code is cancelled %s', async (_, answer, seconds) => {
  vi.useFakeTimers()
  const stop = vi.fn()
  vi.stubGlobal('stop', stop)
  vi.stubGlobal('fetch', answer)
  void loadCode(() => new Promise(() => {}))
  await vi.advanceTimersByTimeAsync(seconds * 1000 - 1)
  expect(stop).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(stop).toHaveBeenCalledOnce()
})

import { expect, test, vi } from 'vitest'
import { loadCode } from './loadCode'

test.each([
  ['on a quick line', () => Promise.resolve(new Response('<html>')), 20],
  ['on a slow line, where it may still be on its way', () => Promise.reject(new Error('late')), 60],
])('code that never comes is dropped and asked for anew, %s', async (_, answer, seconds) => {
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

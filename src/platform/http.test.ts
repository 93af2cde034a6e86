import { beforeEach, expect, test, vi } from 'vitest'
import { fetchWithin } from './http'

const { request } = vi.hoisted(() => ({ request: vi.fn() }))
vi.mock('./device', () => ({ isPhone: true }))
vi.mock('@capacitor/core', () => ({ CapacitorHttp: { request } }))
beforeEach(() => vi.useFakeTimers())

test('a request fails when the time limit is reached', async () => {
  request.mockReturnValue(new Promise(() => {}))
  const outcome = fetchWithin(10_000, 'https://business.example/').catch((failure: Error) => failure.name)
  const early = Promise.race([outcome, new Promise(done => setTimeout(done, 9_999, 'none yet'))])
  await vi.advanceTimersByTimeAsync(9_999)
  expect(await early).toBe('none yet')
  await vi.advanceTimersByTimeAsync(1)
  expect(await outcome).toBe('TimeoutError')
})

test('without a connection a request fails as in a browser', async () => {
  request.mockRejectedValue({ message: 'Unable to resolve host', code: 'UnknownHostException' })
  await expect(fetchWithin(10_000, 'https://business.example/')).rejects.toThrow(TypeError)
})

test.each([
  ['JSON that the shell has parsed', { code: 200, data: '合同' }, '{"code":200,"data":"合同"}'],
  ['a text', '{"code":200}', '{"code":200}'],
])('gives the text of %s', async (_, data, text) => {
  request.mockResolvedValue({ status: 200, data })
  expect(await (await fetchWithin(10_000, 'https://business.example/')).text()).toBe(text)
})

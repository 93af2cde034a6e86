import { beforeEach, expect, test, vi } from 'vitest'
import { listen } from '@/platform/events'
import { notice, toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import { storage } from '@/platform/storage'
import { NoAnswer, requestApi, requestHook } from './request'

vi.mock('@/platform/messages', () => ({ toast: vi.fn(), notice: vi.fn() }))

const ask = (answer: unknown, repeatable = false) => {
  vi.stubGlobal('fetch', async () => {
    if (answer instanceof Error) throw answer
    return { text: async () => JSON.stringify(answer) }
  })
  return requestApi({ url: '/project/project/add', method: 'POST', repeatable })
}
const failed = { msg: '服务器说的话', data: [] }

beforeEach(() => {
  vi.clearAllMocks()
  vi.useFakeTimers()
  for (const key of ['token', 'userInfo', 'station', 'department', 'menu', 'buttonAuth'])
    storage.set(key, key)
})

test.each<[string, unknown, unknown]>([
  ['an unlisted code', { code: 7, ...failed }, { code: 7, ...failed }],
  ['no code', { msg: '' }, { msg: '' }],
  ['an unknown address', { code: 404, ...failed }, { code: 404, msg: '地址不存在' }],
  ['an error of the server', { code: 500, ...failed }, { code: 500 }],
  ['nothing', null, { msg: '请检查服务器地址' }],
  ['a network that is gone', new TypeError('Failed to fetch'), { msg: '请检查服务器地址' }],
])('%s rejects without a toast', async (_, answer, failure) => {
  await expect(ask(answer)).rejects.toEqual(failure)
  expect(toast).not.toHaveBeenCalled()
})

test('only a change that may have reached the server counts as unanswered', async () => {
  const gone = new TypeError('Failed to fetch')
  await expect(ask(gone)).rejects.toBeInstanceOf(NoAnswer)
  await expect(ask(null)).rejects.toBeInstanceOf(NoAnswer)
  await expect(ask({ code: 400, msg: '' })).rejects.not.toBeInstanceOf(NoAnswer)
  await expect(ask(gone, true)).rejects.not.toBeInstanceOf(NoAnswer)
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValueOnce(false)
  await expect(ask(gone)).rejects.not.toBeInstanceOf(NoAnswer)
})

test('a refusal is shown', async () => {
  await expect(ask({ code: 0, ...failed })).rejects.toEqual({ code: 0, ...failed })
  expect(toast).toHaveBeenCalledExactlyOnceWith(failed.msg)
})

test('a list of warnings is raised as one event', async () => {
  const warned = vi.fn()
  listen('warningVisible', warned)
  const warn = (data: unknown) => ask({ code: 1040, msg: '库存不足', data }).catch(() => {})
  await warn([{ msg: '水泥' }, { msg: '钢筋' }])
  await warn({ msg: '水泥' })
  expect(warned).toHaveBeenCalledExactlyOnceWith({ title: '库存不足', content: '水泥\n钢筋\n' })
})

test.each([
  [100, 1, 500],
  [1024, 3, 200],
])('three answers with code %i sign the user out after %i dialogs', async (code, dialogs, delay) => {
  let confirm = (_: boolean) => {}
  vi.mocked(notice).mockReturnValue(
    new Promise(done => {
      confirm = done
    }),
  )
  const expired = () => ask({ code, ...failed }).catch(() => {})
  await Promise.all([expired(), expired(), expired()])
  expect(notice).toHaveBeenCalledTimes(dialogs)
  expect(storage.get('token')).toBe('token')

  confirm(true)
  await vi.advanceTimersByTimeAsync(delay)
  expect(topPage.value?.route).toBe('pages/login/index')
  expect(Object.keys(localStorage).sort()).toEqual(['buttonAuth', 'menu'])
})

test('an answer to an earlier session does not end the current one', async () => {
  const late = ask({ code: 100, ...failed })
  storage.set('token', 'another user')
  await expect(late).rejects.toMatchObject(failed)
  expect(notice).not.toHaveBeenCalled()
})

test('only the business server gets the token', () => {
  expect(requestHook({ url: '/a', headers: { A: 'b' } }).headers).toEqual({ A: 'b', Token: 'token' })
  expect(requestHook({ url: 'https://elsewhere.example/a' }).headers).toEqual({})
  storage.remove('token')
  expect(requestHook({ url: '/a' }).headers).toEqual({})
})

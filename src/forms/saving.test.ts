import { beforeEach, expect, it, vi } from 'vitest'
import { NoAnswer } from '@/api/request'
import { notice, toast } from '@/platform/messages'
import { attempt, useClosing, userKnows, useSaving } from './saving'

const { answer, close, topPage, refreshPages } = vi.hoisted(() => ({
  answer: vi.fn(),
  close: vi.fn(),
  topPage: { value: 'page' },
  refreshPages: vi.fn(),
}))
vi.mock('@/platform/messages', () => ({ toast: vi.fn(), notice: vi.fn(), takeBack: vi.fn() }))
vi.mock('@/platform/pages', () => ({
  usePage: () => ({ answer, close }),
  topPage,
  livingPages: { value: ['page'] },
  refreshPages,
}))
beforeEach(() => {
  vi.clearAllMocks()
  topPage.value = 'page'
})

it('saves once, however often the button is tapped', async () => {
  let finish = () => {}
  const save = vi.fn(
    (_status: number) =>
      new Promise<void>(resolve => {
        finish = resolve
      }),
  )
  const { busy, run } = useSaving(save)
  const saved = run(1)
  await run(1)
  expect(save.mock.calls).toEqual([[1]])
  expect(busy.value).toBe(true)
  finish()
  await saved
  expect(busy.value).toBe(false)
})

it.each([
  [{ msg: '项目已被删除' }, '项目已被删除'],
  [{}, '操作失败'],
  [undefined, '操作失败'],
  [{ code: 400, msg: '' }, '操作失败'],
])('tells the user about the failure %j and lets him try again', async (failure, text) => {
  const { busy, run } = useSaving(() => Promise.reject(failure))
  await run()
  expect(toast).toHaveBeenCalledExactlyOnceWith(text)
  expect(busy.value).toBe(false)
})

it.each([
  ['is done', undefined, 'page', 0],
  ['is done', undefined, 'page that has closed', 1],
  ['gets no answer', new NoAnswer(), 'page', 1],
  ['is out of date', { code: 409 }, 'page', 1],
  ['is refused', { msg: '余额不足' }, 'page', 0],
])('after a change that %s (%j) on a %s, pages are fetched anew', async (_, failure, page, times) => {
  topPage.value = page
  await attempt(() => (failure ? Promise.reject(failure) : 0))
  expect(refreshPages).toHaveBeenCalledTimes(times)
})

it('tells whoever has left the page of a change that it has failed', async () => {
  topPage.value = 'page that has closed'
  await attempt(() => Promise.reject({ msg: '余额不足' }))
  expect(notice).toHaveBeenCalledExactlyOnceWith('刚才的操作没有成功：余额不足')
  expect(toast).not.toHaveBeenCalled()
})

it('says nothing when the user knows already', async () => {
  await useSaving(() => Promise.reject(userKnows)).run()
  expect(toast).not.toHaveBeenCalled()
})

it('sends nothing again before the user has noted that it may be there already', async () => {
  let note = (_: boolean) => {}
  vi.mocked(notice).mockReturnValue(
    new Promise(noted => {
      note = noted
    }),
  )
  const pay = vi.fn(() => Promise.reject(new NoAnswer()))
  const uncover = vi.fn()
  const { busy, run } = useSaving(pay, undefined, uncover)
  const paid = run()
  await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.stringContaining('可能已经成功')))
  await run()
  expect(pay).toHaveBeenCalledOnce()
  note(true)
  await paid
  expect(busy.value).toBe(false)
  expect(uncover).toHaveBeenCalledOnce()
})

it('stays locked at the end until the page has closed, but not on a page that stays', async () => {
  const { busy, run } = useSaving(() => useClosing()('操作成功！', 2, 0))
  close.mockReturnValueOnce(false)
  await run()
  expect(busy.value).toBe(false)
  close.mockReturnValueOnce(true)
  void run()
  await new Promise(done => setTimeout(done, 600))
  expect(busy.value).toBe(true)
  expect(answer.mock.calls).toEqual([['update-form'], ['update-form']])
  expect(close.mock.calls).toEqual([[2], [2]])
})

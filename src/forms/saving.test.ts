import { beforeEach, expect, test, vi } from 'vitest'
import { NoAnswer } from '@/api/request'
import { notice, toast } from '@/platform/messages'
import { attempt, useClosing, userKnows } from './saving'

const { answer, close, refreshPages } = vi.hoisted(() => ({
  answer: vi.fn(),
  close: vi.fn(async () => {}),
  refreshPages: vi.fn(),
}))
vi.mock('@/platform/messages', () => ({ toast: vi.fn(), notice: vi.fn(), showLoading: () => () => {} }))
vi.mock('@/platform/pages', () => ({ usePage: () => ({ answer, close }), refreshPages }))
beforeEach(() => vi.clearAllMocks())

test('locks the page until a save has ended, and saves only once if the button is tapped again', async () => {
  let finish = (_?: unknown) => {}
  const save = vi.fn(
    () =>
      new Promise(resolve => {
        finish = resolve
      }),
  )
  const saved = attempt(save)
  expect(document.body.inert).toBe(true)
  expect(await attempt(save)).toBe(false)
  finish()
  expect(await saved).toBe(true)
  expect(save).toHaveBeenCalledOnce()
  expect(document.body.inert).toBe(false)
})

test.each([
  [{ msg: '项目已被删除' }, '项目已被删除'],
  [{}, '操作失败'],
  [undefined, '操作失败'],
  [{ code: 400, msg: '' }, '操作失败'],
])('tells the user about the failure %j, and gives the page and its button back', async (failure, text) => {
  const button = document.body.appendChild(document.createElement('button'))
  button.focus()
  const saved = attempt(() => Promise.reject(failure))
  button.blur()
  expect(await saved).toBe(false)
  expect(document.activeElement).toBe(button)
  expect(toast).toHaveBeenCalledExactlyOnceWith(text)
  expect(document.body.inert).toBe(false)
  expect(refreshPages).not.toHaveBeenCalled()
})

test.each([
  ['gets no answer', new NoAnswer(), '可能已经成功'],
  ['is out of date', { code: 409, msg: '该记录已被修改' }, '该记录已被修改'],
])(
  'when a save %s, its sheet closes and the pages are fetched again, once the user has read why',
  async (_, failure, text) => {
    const closeSheet = vi.fn()
    let note = (_: boolean) => {}
    vi.mocked(notice).mockReturnValue(
      new Promise(noted => {
        note = noted
      }),
    )
    const saved = attempt(() => Promise.reject(failure), undefined, closeSheet)
    await vi.waitFor(() => expect(notice).toHaveBeenCalledWith(expect.stringContaining(text)))
    expect([closeSheet.mock.calls, refreshPages.mock.calls, document.body.inert]).toEqual([[], [], false])
    note(true)
    expect(await saved).toBeUndefined()
    expect(closeSheet).toHaveBeenCalledOnce()
    expect(refreshPages).toHaveBeenCalledOnce()
  },
)

test('a question that a save throws is asked once the page is unlocked, and userKnows shows nothing', async () => {
  const ask = vi.fn(() => expect(document.body.inert).toBe(false))
  await attempt(() => Promise.reject(ask))
  await attempt(() => Promise.reject(userKnows))
  expect(ask).toHaveBeenCalledOnce()
  expect(toast).not.toHaveBeenCalled()
})

test('locks the page until it has closed', async () => {
  let closed = () => {}
  close.mockReturnValue(
    new Promise(done => {
      closed = done
    }),
  )
  const saved = attempt(() => useClosing()('操作成功！', 2, 0))
  await vi.waitFor(() => expect(close).toHaveBeenCalledExactlyOnceWith(2))
  await new Promise(done => setTimeout(done, 600))
  expect(document.body.inert).toBe(true)
  closed()
  await saved
  expect(document.body.inert).toBe(false)
  expect(answer).toHaveBeenCalledExactlyOnceWith('update-form')
})

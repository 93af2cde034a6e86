import { beforeEach, expect, test, vi } from 'vitest'
import { choose, confirm, notice, previewImages, takeBack, toast } from './messages'
import { openPage, type Page, stack } from './pages'

const { showToast, showDialog, ...asked } = vi.hoisted(() => ({
  showToast: vi.fn(),
  showDialog: vi.fn(),
  showConfirmDialog: vi.fn(async () => {}),
  showImagePreview: vi.fn(),
}))
vi.mock('./messageControls', () => ({ showToast, showDialog, ...asked, ActionSheet: {}, closeToast() {} }))
beforeEach(() => showToast.mockClear())

test('a short message does not repeat what a dialog says', async () => {
  let acknowledge = () => {}
  showDialog.mockImplementation(
    () =>
      new Promise<void>(done => {
        acknowledge = done
      }),
  )
  const texts = () => showToast.mock.calls.map(([{ message }]) => message)

  const read = notice('登录已失效')
  await vi.waitFor(() => expect(showDialog).toHaveBeenCalled())
  toast('登录已失效')
  toast('加载失败')
  await vi.waitFor(() => expect(texts()).toEqual(['加载失败']))
  acknowledge()
  await read
  toast('登录已失效')
  await vi.waitFor(() => expect(texts()).toEqual(['加载失败', '登录已失效']))
})

test('of two messages the second one stays when the first is closed by going back', async () => {
  const acknowledge: (() => void)[] = []
  showDialog.mockReset().mockImplementation(() => new Promise<void>(done => void acknowledge.push(done)))
  openPage('pages/login/index')
  openPage('pages/login/index')
  const cover = document.body.appendChild(document.createElement('div'))
  cover.className = 'van-overlay'
  cover.addEventListener('click', () => cover.remove())
  const travel = history.go.bind(history)
  vi.spyOn(history, 'go').mockImplementation(pages => void setTimeout(travel, 50, pages))
  const answers = [notice('1'), notice('2')]
  await vi.waitFor(() => expect(acknowledge).toHaveLength(1))
  history.back()
  await vi.waitFor(() => expect(acknowledge).toHaveLength(2))
  // The app undoes the step, and a busy browser tells late of that.
  await new Promise(done => setTimeout(done, 100))
  acknowledge[1]?.()
  expect(await Promise.all(answers)).toEqual([false, true])
})

test('a page that says why it failed is not repeated by its other calls, but by what the user does later', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  takeBack('没有操作权限')
  toast('没有操作权限')
  vi.advanceTimersByTime(2000)
  toast('没有操作权限')
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce())
  vi.useRealTimers()
})

test('what was asked for on one page does not come up over the next, nor end a save there', async () => {
  const answers = Promise.all([confirm('是否撤回申请？'), choose('拍照'), previewImages(['1.png'])])
  stack.push({} as Page)
  document.body.inert = true
  expect(await answers).toEqual([false, undefined, undefined])
  expect(asked.showConfirmDialog).not.toHaveBeenCalled()
  expect(asked.showImagePreview).not.toHaveBeenCalled()
  expect(document.body.inert).toBe(true)
  expect(await confirm('确认删除吗？')).toBe(true)
})

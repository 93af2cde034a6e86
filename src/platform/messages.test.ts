import { beforeEach, expect, test, vi } from 'vitest'
import { choose, confirm, notice, previewImages, takeBack, toast } from './messages'
import { type Page, stack } from './pages'

const { showToast, showDialog, showImagePreview } = vi.hoisted(() => ({
  showToast: vi.fn(),
  showDialog: vi.fn(async () => {}),
  showImagePreview: vi.fn(),
}))
vi.mock('./messageControls', () => {
  const others = { ActionSheet: {}, closeToast() {}, closeDialog() {} }
  return { showToast, showDialog, showImagePreview, ...others }
})
beforeEach(() => vi.clearAllMocks())

test('a toast does not repeat what a dialog says', async () => {
  let acknowledge = () => {}
  showDialog.mockImplementationOnce(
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

test('a toast does not repeat what the page has just shown, but does so later', async () => {
  vi.useFakeTimers({ toFake: ['performance'] })
  takeBack('没有操作权限')
  toast('没有操作权限')
  vi.advanceTimersByTime(2000)
  toast('没有操作权限')
  await vi.waitFor(() => expect(showToast).toHaveBeenCalledOnce())
  vi.useRealTimers()
})

test('dialogs of one page do not open over the next one, nor unlock it during a save', async () => {
  stack.push({} as Page)
  const answers = Promise.all([confirm('是否撤回申请？'), choose('拍照'), previewImages(['1.png'])])
  stack.push({} as Page)
  document.body.inert = true
  expect(await answers).toEqual([false, undefined, undefined])
  expect(showDialog).not.toHaveBeenCalled()
  expect(showImagePreview).not.toHaveBeenCalled()
  expect(document.body.inert).toBe(true)
  expect(await confirm('确认删除吗？')).toBe(true)
})

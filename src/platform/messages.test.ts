import { expect, test, vi } from 'vitest'
import { notice, toast } from './messages'

const { showToast, showDialog } = vi.hoisted(() => ({ showToast: vi.fn(), showDialog: vi.fn() }))
vi.mock('./messageControls', () => ({ showToast, showDialog }))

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

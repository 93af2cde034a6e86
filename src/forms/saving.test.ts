import { beforeEach, expect, it, vi } from 'vitest'
import { toast } from '@/platform/messages'
import { useSaving } from './saving'

vi.mock('@/platform/messages', () => ({ toast: vi.fn() }))
beforeEach(() => vi.mocked(toast).mockClear())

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
  [{ msg: '' }, ''],
])('tells the user about the failure %j and lets him try again', async (failure, told) => {
  const { busy, run } = useSaving(() => Promise.reject(failure))
  await run()
  expect(toast).toHaveBeenCalledExactlyOnceWith(told)
  expect(busy.value).toBe(false)
})

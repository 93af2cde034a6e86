import { expect, test, vi } from 'vitest'
import { previewImages } from './messages'

test('the second tap of a double tap does not close the picture that the first one opened', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'Date', 'performance'] })
  await previewImages(['data:,1'])
  const shown = () =>
    Boolean(document.querySelector('.van-image-preview:not([class*="-leave"], [style*="display: none"])'))
  const tap = async () => {
    const picture = document.querySelector('.van-image-preview img')
    for (const type of ['touchstart', 'touchend'])
      picture?.dispatchEvent(Object.assign(new Event(type, { bubbles: true }), { touches: [{}] }))
    await vi.advanceTimersByTimeAsync(500)
  }
  await vi.advanceTimersByTimeAsync(200)
  await tap()
  expect(shown()).toBe(true)
  await tap()
  expect(shown()).toBe(false)
})

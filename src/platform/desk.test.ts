import { Picker } from 'vant/es'
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'

test('dragging with a mouse swipes through the image preview', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 300, 300))
  await import('./desk')
  const { showImagePreview } = await import('./messageControls')
  showImagePreview({ images: ['data:,1', 'data:,2'] })
  const photo = await vi.waitFor(() => {
    const found = document.querySelector('.van-image-preview__swipe img')
    if (!found) throw new Error('no photo')
    return found
  })
  const shown = () => document.querySelector('.van-image-preview__index')?.textContent
  expect(shown()).toBe('1 / 2')
  await new Promise(requestAnimationFrame)
  for (const [type, clientX] of [
    ['mousedown', 280],
    ['mousemove', 200],
    ['mousemove', 40],
    ['mouseup', 40],
  ] as const)
    photo.dispatchEvent(new MouseEvent(type, { clientX, bubbles: true }))
  await vi.waitFor(() => expect(shown()).toBe('2 / 2'))
})

test('the mouse wheel scrolls the columns of a picker', async () => {
  const root = document.createElement('div')
  document.body.append(root)
  const options = ['一月', '二月', '三月', '四月']
  createApp(() => h(Picker, { columns: options.map(text => ({ text, value: text })) })).mount(root)
  const chosen = () => root.querySelector('[class*="selected"]')
  const roll = async (deltaY: number) => {
    chosen()?.dispatchEvent(new WheelEvent('wheel', { deltaY, bubbles: true }))
    await nextTick()
    return chosen()?.textContent
  }
  expect(await roll(100)).toBe('二月')
  expect(await roll(30)).toBe('二月')
  expect(await roll(30)).toBe('三月')
  expect(await roll(-100)).toBe('二月')
})

import { expect, test, vi } from 'vitest'

test('a mouse turns photos as a finger does', async () => {
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 300, 300))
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

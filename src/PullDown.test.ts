import { expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import PullDown from './PullDown.vue'

test.each([
  ['refreshes at the top of the page', 0, true],
  ['refreshes while an iPhone stretches the page', -40, true],
  ['does nothing further down the page', 10, false],
])('a pull %s', (_, scrollTop, refreshes) => {
  const scroller = document.createElement('main')
  const refresh = vi.fn()
  createApp(() => h(PullDown, { scroller, onRefresh: refresh })).mount(document.createElement('div'))
  const touch = (type: string, clientY: number) =>
    scroller.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientY }] }))

  touch('touchstart', 100)
  scroller.scrollTop = scrollTop
  touch('touchmove', 300)
  touch('touchend', 300)
  expect(refresh).toHaveBeenCalledTimes(Number(refreshes))
})

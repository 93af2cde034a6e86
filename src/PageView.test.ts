import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import PageView from './PageView.vue'
import { type Page, usePage } from './platform/pages'

const load = vi.fn()
vi.mock('./findPage', () => ({
  firstPages: {
    list: () => h('p'),
    office: {
      setup() {
        usePage().onPullDown(load)
        return () => h('p')
      },
    },
  },
}))

test('a pull loads every page anew that knows how to, whatever its route', async () => {
  const pull = async (route: string) => {
    const page: Page = { key: 1, route, query: {}, address: route, hears: {}, opener: undefined, place: 0 }
    const root = document.createElement('div')
    createApp(PageView, { page, shown: true }).mount(root)
    await nextTick()
    const touch = (type: string, clientY: number) =>
      root.querySelector('main')?.dispatchEvent(Object.assign(new Event(type), { touches: [{ clientY }] }))
    touch('touchstart', 100)
    touch('touchmove', 300)
    touch('touchend', 300)
    return load.mock.calls.length
  }
  expect(await pull('list')).toBe(0)
  expect(await pull('office')).toBe(1)
})

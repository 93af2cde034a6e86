import { createPinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { createApp, h, nextTick } from 'vue'
import PageView from './PageView.vue'
import { type Page, usePage } from './platform/pages'
import { storage } from './platform/storage'

const load = vi.fn()
vi.mock('./fetchPage', () => ({
  firstPages: {
    list: () => h('p', 'the list'),
    office: {
      setup() {
        usePage().onPullDown(load)
        return () => h('p')
      },
    },
  },
}))

function open(route: string) {
  const page: Page = { key: 1, route, query: {}, address: route, hears: {}, opener: undefined, place: 0 }
  const root = document.createElement('div')
  createApp(PageView, { page, shown: true }).use(createPinia()).mount(root)
  return root
}

test('pulling down reloads every page that has set `onPullDown`', async () => {
  const pull = async (route: string) => {
    const root = open(route)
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

test('a page opens only when the menu is loaded, and the rights are fetched after it', async () => {
  storage.set('token', 'signed in')
  const answers = ['', '', { pc: [{ name: 'pay' }] }, { pc: [{ name: 'pay/add' }] }]
  vi.stubGlobal('fetch', async () => {
    const data = answers.shift()
    return { text: async () => JSON.stringify(data ? { code: 200, data } : { code: 400, msg: '系统维护中' }) }
  })
  const root = open('list')
  for (const _ of [1, 2]) {
    await vi.waitFor(() => expect(root.textContent).toContain('菜单加载失败：系统维护中'))
    root.querySelector('button')?.click()
    await nextTick()
  }
  await vi.waitFor(() => expect(root.textContent).toBe('the list'))
  expect([storage.get('menu'), storage.get('buttonAuth')]).toEqual([[{ name: 'pay' }], [{ name: 'pay/add' }]])
})

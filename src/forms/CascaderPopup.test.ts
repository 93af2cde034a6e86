import { afterEach, expect, it, vi } from 'vitest'
import { createApp, h } from 'vue'
import CascaderPopup from './CascaderPopup.vue'

const options = [
  { label: '全部', value: '0' },
  { label: '华北公司', value: '1', children: [{ label: '工程部', value: '11', children: [] }] },
]
const unmount = vi.fn()
afterEach(() => unmount())

const tap = (text: string) =>
  vi.waitFor(() => {
    const entries = [...document.querySelectorAll<HTMLElement>('header button, [role=menuitemradio]')]
    const entry = entries.find(({ textContent }) => textContent === text)
    if (!entry) throw new Error(`${text} is not there`)
    entry.click()
  })

it.each([
  ['nothing', undefined, [], []],
  ['no choice for 全部', undefined, ['全部'], []],
  ['a company', undefined, ['华北公司'], ['华北公司']],
  ['a department without children', undefined, ['华北公司', '工程部'], ['华北公司', '工程部']],
  ['the earlier choice', 11, [], ['华北公司', '工程部']],
])('confirms %s', async (_, value, taps, confirmed) => {
  const onSubmit = vi.fn()
  const close = vi.fn()
  const app = createApp(() =>
    h(CascaderPopup, { options, value, modelValue: true, onSubmit, 'onUpdate:modelValue': close }),
  )
  app.mount(document.createElement('div'))
  unmount.mockImplementation(() => app.unmount())
  for (const text of [...taps, '确认']) await tap(text)
  expect(onSubmit.mock.calls[0]?.[0].map((level: { name: string }) => level.name)).toEqual(confirmed)
  expect(close).toHaveBeenCalledTimes(confirmed.length ? 1 : 0)
})

import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { createApp, h, nextTick, reactive } from 'vue'
import SearchFilter from './SearchFilter.vue'
import type { TableSettingEntry, Values } from './types'

let page: HTMLElement
beforeEach(() => {
  page = document.body.appendChild(document.createElement('div'))
})
afterEach(() => page.remove())

const button = (text: string) =>
  [...page.querySelectorAll<HTMLElement>('footer button')].find(element => element.textContent === text)

it('clears all filters that are not fixed, even those without a field in the panel', async () => {
  const searchData = reactive<TableSettingEntry[]>([
    { label: '名称', prop: 'name', inquireType: 'fuzzySearch', visible: 1 },
    { label: '经办人', prop: 'creator', inquireType: 'userNameSelect', visible: 1, title: '张三' },
    { label: '状态', prop: 'status', inquireType: 'select', visible: 0 },
    { label: '年份', prop: 'year', inquireType: 'fuzzySearch', visible: 1, fixed: true },
  ])
  const formData = reactive<Values>({ name: '桥', creator: '3', status: 1, contract_id: 9, year: 2026 })
  const onSubmit = vi.fn()
  const onClear = vi.fn()
  createApp({ render: () => h(SearchFilter, { searchData, formData, num: 0, onSubmit, onClear }) }).mount(
    page,
  )
  expect(page.querySelector('header')?.textContent).toContain('共计 0 条数据')
  page.querySelector<HTMLElement>('header button')?.click()
  await nextTick()
  expect([...page.querySelectorAll('.van-field__label')].map(label => label.textContent)).toEqual([
    '名称',
    '经办人',
    '年份',
  ])

  button('重置')?.click()
  await nextTick()
  expect(formData).toEqual({ name: '', creator: '', status: '', contract_id: '', year: 2026 })
  expect(searchData[1]?.title).toBe('')
  expect([onClear.mock.calls.length, onSubmit.mock.calls.length]).toEqual([1, 0])
})

it('opens when its fields arrive late, even if it was tapped several times', async () => {
  const searchData = reactive<TableSettingEntry[]>([])
  const retry = async () => {
    await nextTick()
    if (!searchData.length) searchData.push({ label: '名称', prop: 'name', inquireType: 'fuzzySearch' })
  }
  createApp({ render: () => h(SearchFilter, { searchData, formData: {}, retry }) }).mount(page)
  const toggle = page.querySelector<HTMLElement>('header button')
  toggle?.click()
  toggle?.click()
  await vi.waitFor(() => expect(page.querySelector('.panel')).toBeTruthy())
  await nextTick()
  expect(toggle?.getAttribute('aria-expanded')).toBe('true')
})

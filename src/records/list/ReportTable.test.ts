import { afterEach, expect, it, vi } from 'vitest'
import type { AnyReport } from '../defineReport'
import { openTrial } from '../page.trial'
import ReportTable from './ReportTable.vue'

let year = 2024
const report: AnyReport = {
  url: '/report',
  body: { approve_status: '99' },
  search: {
    name: { title: '名称' },
    year: { title: '年份', kind: 'dateYear', value: () => year },
  },
  columns: {
    名称: { text: 'name', opens: ({ id }) => ['project_list', id] },
    金额: { money: 'paid' },
    数量: { count: ({ months }) => months[1] },
    备注: 'remark',
  },
  total: '名称',
  paged: true,
}
const rows = [
  { id: 1, name: '甲', paid: 100, months: { 1: '0.1' }, remark: null },
  { id: 0, name: '乙', paid: '250.5', months: { 1: 0.2 }, remark: '无' },
]

let page: ReturnType<typeof openTrial>
const asked: object[] = []
const show = (serve: () => unknown, preset = {}) => {
  asked.length = 0
  page = openTrial(ReportTable, { report, preset }, (_, body) => {
    asked.push(body)
    return serve()
  })
}
afterEach(() => page.close())

const cells = () =>
  [...document.querySelectorAll('tbody tr')].map(row =>
    [...row.children].map(cell => cell.textContent?.trim()),
  )

it('adds up numbers and numeric texts exactly, and links rows with an id', async () => {
  show(() => ({ list: rows, total: 2 }))
  await vi.waitFor(() =>
    expect(cells()).toEqual([
      ['1', '甲', '100.00', '0.1', ''],
      ['2', '乙', '250.50', '0.2', '无'],
      ['', '合计', '350.50', '0.3', ''],
    ]),
  )
  expect(page.texts('tbody button')).toEqual(['甲'])
})

it('has no sums without rows', async () => {
  show(() => ({ list: [], total: 0 }))
  await vi.waitFor(() => expect(page.texts('.global-table p')).toEqual(['暂无更多数据']))
  expect(cells()).toEqual([])
})

it('keeps the filter when it turns pages; 重置 restores the current start values, not those of the query', async () => {
  show(() => ({ list: rows, total: 25 }), { name: '甲' })
  const table = await vi.waitFor(() => document.querySelector('.global-table') ?? Promise.reject())
  table.scrollTop = 90
  await page.tap('下一页')
  await vi.waitFor(() => expect(table.scrollTop, 'The next page is shown from the top').toBe(0))
  const all = { page_size: 10, approve_status: '99' }
  expect(asked).toEqual([
    { ...all, year: 2024, name: '甲', page: 1 },
    { ...all, year: 2024, name: '甲', page: 2 },
  ])
  year = 2025
  await page.tap('筛选')
  await page.tap('重置')
  await vi.waitFor(() => expect(asked[2]).toEqual({ ...all, year, name: '', page: 1 }))
})

it('turns a page for each tap, and returns to the shown one if the next could not be fetched', async () => {
  show(() => ({ list: rows, total: 45 }))
  const current = () => document.querySelector('.van-pagination__item--active')?.textContent
  await vi.waitFor(() => expect(current()).toBe('1'))
  for (const _ of '123') await page.tap('下一页')
  expect(asked.at(-1)).toMatchObject({ page: 4 })
  const isSettled = () => expect(document.querySelector('.outdated')).toBeNull()
  await vi.waitFor(isSettled)
  vi.stubGlobal('fetch', () => Promise.reject(new TypeError()))
  await page.tap('下一页')
  expect(current()).toBe('5')
  await vi.waitFor(isSettled)
  expect(current()).toBe('4')
})

it('tries again after a failure', async () => {
  let isDown = true
  show(() => {
    if (isDown) throw '维护中'
    return rows
  })
  await vi.waitFor(() => expect(document.body.textContent).toContain('维护中'))
  isDown = false
  await page.tap('重试')
  await vi.waitFor(() => expect(cells()).toHaveLength(3))
})

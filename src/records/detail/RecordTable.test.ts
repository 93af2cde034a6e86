import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import type { ShownTable } from '../lines'
import { openTrial } from '../page.trial'
import type { AnyRecord, Filed } from '../record'
import RecordTable from './RecordTable.vue'
// Load the pop-up in advance: otherwise the first tap would wait too long for it.
import '../form/EntrySheet.vue'

interface Run extends Filed {
  start_time: string
  run_num: string
  is_settled: boolean
}
const table: ShownTable<Run> = {
  title: '记录明细',
  columns: { 运行量: 'run_num' },
  actions: [
    {
      text: '修改',
      when: run => !run.is_settled,
      asks: { url: '/run_edit', fields: { start_time: { title: '开始时间' }, run_num: { title: '运行量' } } },
    },
    { text: '删除', when: run => run.is_settled, asks: { url: '/run_del', method: 'GET' } },
  ],
}

let page: ReturnType<typeof openTrial>
const sent: AnyRecord[] = []
const changed = vi.fn()
beforeEach(() => {
  setActivePinia(createPinia())
  const lines = [
    { id: 4, start_time: '2024-03-01', run_num: '12.5', creator_name: '李晓峰' },
    { id: 5, is_settled: true },
  ]
  page = openTrial(RecordTable, { table, lines, onChanged: changed }, (path, body) => {
    sent.push({ path, ...body })
  })
})
afterEach(() => {
  page.close()
  changed.mockClear()
  sent.length = 0
})

it.each([
  ['修改', { path: '/run_edit', id: 4, start_time: '2024-03-01', run_num: '12.5' }],
  ['删除', { path: '/run_del/5' }],
])('offers %s for the lines that allow it, and calls onChanged afterwards', async (action, request) => {
  expect(page.texts('td button')).toEqual(['修改', '删除'])
  await page.tap(action)
  await page.tap('确认')
  await vi.waitFor(() => expect(changed).toHaveBeenCalledOnce())
  expect(sent).toEqual([request])
})

import { expect, test, vi } from 'vitest'
import { getTableSetting } from '@/api'
import { useSearch } from './useSearch'

vi.mock('@/api', async original => ({ ...(await original<object>()), getTableSetting: vi.fn() }))

test('each range of dates is sent by its own two ends', () => {
  const range = (more = {}) => ({ title: '日期', kind: 'dateRange', ...more }) as const
  const { filter, values } = useSearch({
    search: {
      paid: range(),
      time: range(),
      worked: range({ range: ['work_from', 'work_to'], days: true }),
      signed: range(),
    },
  })
  Object.assign(values, {
    time: '2024-05-01,2024-05-31',
    paid: '2024-06-01,2024-06-02',
    worked: '2024-07-01,2024-07-02',
  })
  expect(filter()).toEqual({
    start_time: '2024-05-01 00:00:00',
    end_time: '2024-05-31 23:59:59',
    paid_start: '2024-06-01 00:00:00',
    paid_end: '2024-06-02 23:59:59',
    work_from: '2024-07-01',
    work_to: '2024-07-02',
    signed: '',
  })
  expect(values.time).toBe('2024-05-01,2024-05-31')
})

test('what could not be had of the settings is fetched with the next search, which goes by their start values', async () => {
  const again = vi.fn()
  const settings = [{ prop: 'year', label: '年份', inquireType: 'fuzzySearch', value: '2024' }]
  vi.mocked(getTableSetting)
    .mockRejectedValueOnce({ msg: '没有网络' })
    .mockResolvedValueOnce({ code: 200, msg: '', data: settings })
  const { entries, filter, retry } = useSearch({ marking: 'project_list', again })
  await vi.waitFor(() => expect(retry.value).toBeDefined())
  expect(filter()).toEqual({})
  await vi.waitFor(() => expect(again).toHaveBeenCalledOnce())
  expect(entries.value).toHaveLength(1)
  expect(filter()).toEqual({ year: '2024' })
  await vi.waitFor(() => expect(retry.value).toBeUndefined())
})

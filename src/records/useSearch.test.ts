import { expect, test } from 'vitest'
import { useSearch } from './useSearch'

test('each range of dates is sent by its own two ends', () => {
  const range = (more = {}) => ({ title: '日期', kind: 'dateRange', ...more }) as const
  const { filter, values } = useSearch({
    search: {
      time: range(),
      paid: range(),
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

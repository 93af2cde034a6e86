import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  formatDate,
  getLastMonthRange,
  getLastThreeDaysRange,
  getLastThreeMonthsRange,
  getThisMonthRange,
  getTodayRange,
  getYesterdayRange,
} from './dates'

beforeEach(() => void vi.useFakeTimers({ now: new Date(2024, 4, 31, 23, 30) }))
afterEach(() => void vi.useRealTimers())

test.each([
  [getTodayRange, '2024-05-31', '2024-05-31'],
  [getYesterdayRange, '2024-05-30', '2024-05-30'],
  [getLastThreeDaysRange, '2024-05-28', '2024-05-31'],
  [getThisMonthRange, '2024-05-01', '2024-05-31'],
  [getLastMonthRange, '2024-04-01', '2024-04-30'],
  [getLastThreeMonthsRange, '2024-02-01', '2024-05-31'],
])('%o on the last evening of a long month', (preset, start, end) => {
  expect(preset()).toEqual([start, end])
})

test.each([
  ['2024-03-01', undefined, '2024-03-01'],
  ['2024-03-01 08:05:09', 'HH:mm:ss', '08:05:09'],
  [new Date(2024, 2, 1).getTime(), undefined, '2024-03-01'],
  ['', undefined, ''],
  [null, undefined, ''],
  [undefined, undefined, ''],
  ['soon', undefined, ''],
])('writes %o', (value, pattern, text) => {
  expect(formatDate(value, pattern)).toBe(text)
})

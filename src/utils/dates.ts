import dayjs, { type ConfigType, type Dayjs } from 'dayjs'

export const dateLib = dayjs

/** Formats a date, a time in milliseconds or a date text. A missing or invalid one gives an empty text. */
export function formatDate(value: ConfigType, pattern = 'YYYY-MM-DD') {
  const date = dateLib(value ?? null)
  return date.isValid() ? date.format(pattern) : ''
}

export const today = () => formatDate(dateLib())

type Range = [start: string, end: string]
const range = (start: Dayjs, end: Dayjs): Range => [formatDate(start), formatDate(end)]
const daysAgo = (days: number) => dateLib().subtract(days, 'day')
const monthsAgo = (months: number) => dateLib().subtract(months, 'month')

export const getTodayRange = () => range(daysAgo(0), daysAgo(0))
export const getYesterdayRange = () => range(daysAgo(1), daysAgo(1))
export const getLastThreeDaysRange = () => range(daysAgo(3), daysAgo(0))
export const getThisMonthRange = () => range(monthsAgo(0).startOf('month'), monthsAgo(0).endOf('month'))
export const getLastMonthRange = () => range(monthsAgo(1).startOf('month'), monthsAgo(1).endOf('month'))
export const getLastThreeMonthsRange = () => range(monthsAgo(3).startOf('month'), monthsAgo(0).endOf('month'))

/* Names of the date ranges in a search, for lists that don't use the default ones. */

/** Sends the ranges as entered. */
export const wholeRanges = { time: { range: [] }, createtime: { range: [] } } as const

/** Sends `time` as start, end and range, and `createtime` as entered. */
export const labourRanges = {
  time: { range: ['start_time', 'end_time', 'time'] },
  createtime: { range: [] },
} as const

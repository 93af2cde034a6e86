/* What some lists call the dates by which they are searched, where it isn't the usual way. */

/** The ranges themselves, as they were entered. */
export const wholeRanges = { time: { range: [] }, createtime: { range: [] } } as const

/** `time` by its two ends and as the range itself, `createtime` as it was entered. */
export const labourRanges = {
  time: { range: ['start_time', 'end_time', 'time'] },
  createtime: { range: [] },
} as const

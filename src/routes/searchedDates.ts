/* How the server takes the dates by which lists are searched, where it isn't the usual way. */

/** As they were entered. */
export const wholeRanges = { time: { range: [] }, createtime: { range: [] } } as const

/** By the ends of `time`, with the range itself beside them. */
export const labourRanges = {
  time: { range: ['start_time', 'end_time', 'time'] },
  createtime: { range: [] },
} as const

/** Numbers of a record become texts when a form takes them over; everything else stays. */
export const numberToString = <T>(value: T) => (typeof value === 'number' ? String(value) : value)

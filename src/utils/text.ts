/** Turns a number into a text, as forms need it; everything else stays. */
export const numberToString = <T>(value: T) => (typeof value === 'number' ? String(value) : value)

/** Turns a number into a text, as forms need it; everything else stays. */
export const numberToString = <T>(value: T) => (typeof value === 'number' ? String(value) : value)

/** Removes the invisible characters that phones and computers add to copied numbers. */
export const withoutMarks = (text: string) =>
  text.replace(/[\u200b\u200e\u200f\u202a-\u202e\u2060-\u2069\ufeff]/g, '')

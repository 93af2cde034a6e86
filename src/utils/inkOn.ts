/** A readable text colour for a background such as "#95d475": dark on light colours, white on others. */
export function inkOn(color = '') {
  const [red = 0, green = 0, blue = 0] = (color.match(/[\da-f]{2}/gi) ?? []).map(part =>
    Number.parseInt(part, 16),
  )
  return 0.3 * red + 0.59 * green + 0.11 * blue > 175 ? 'var(--text)' : '#fff'
}

interface Line {
  text: string
  /** The text itself has a line break here. */
  ends: boolean
}

const wide = /[\u4e00-\u9fa5\ufe30-\uffa0]/
const wordPart = /[A-Za-z0-9]/

/** Breaks a text into lines of `width` pixels, with 14 px for a Chinese character and 7 px for any other. */
export function breakLines(text: string, width: number): Line[] {
  const lines: Line[] = []
  let start = 0
  let used = 0
  /** Characters of the current word that aren't in `used` yet. If the word doesn't fit, it moves to the next line. */
  let word = 0

  function endLine(end: number, next = end, ends = false) {
    lines.push({ text: text.slice(start, end), ends })
    start = next
    used = 0
  }

  for (let at = 0; at < text.length; at++) {
    const char = text.charAt(at)
    const written = text.startsWith('\\n', at)
    if (char === '\n' || written) {
      endLine(at, at + (written ? 2 : 1), true)
      word = 0
      if (written) at++
    } else if (wordPart.test(char)) {
      word++
      if (used + word * 7 <= width) continue
      endLine(at - word + 1)
      used = word * 7
      word = 0
    } else {
      const own = wide.test(char) ? 14 : 7
      if (used + word * 7 + own > width) endLine(at)
      else used += word * 7
      used += own
      word = 0
    }
  }
  lines.push({ text: text.slice(start), ends: false })
  return lines
}

import { h } from 'vue'

/** Splits a text into the names, amounts and dates that it was composed of. */
const piecesOf = (text: string) => text.split(/(?<=_|】 | - )|(?= 【|「)/)
/** Finds a "_" at the end of a piece and the character before it: kept together, so that no line begins with "_". */
const ending = /^(.*)(._)$/su

/** A text that wraps between its pieces if possible, not within them. */
export function Pieces({ text }: { text: unknown }) {
  const pieces = piecesOf(String(text ?? ''))
  if (pieces.length === 1) return pieces[0]
  return pieces.map(piece => {
    const [, start, end] = ending.exec(piece) ?? []
    return h('span', { class: 'piece' }, end ? [start, h('span', end)] : piece)
  })
}

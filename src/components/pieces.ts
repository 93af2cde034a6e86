import { h } from 'vue'

/** The names, amounts and dates that a text is put together of. */
const piecesOf = (text: string) => text.split(/(?<=_|】 | - )|(?= 【|「)/)
/** A line never begins with the mark that joins two of them. */
const ending = /^(.*)(._)$/su

/** A text whose lines end between its pieces, where they can. */
export function Pieces({ text }: { text: unknown }) {
  const pieces = piecesOf(String(text ?? ''))
  if (pieces.length === 1) return pieces[0]
  return pieces.map(piece => {
    const [, start, end] = ending.exec(piece) ?? []
    return h('span', { class: 'piece' }, end ? [start, h('span', end)] : piece)
  })
}

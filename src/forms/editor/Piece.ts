import { BlockEmbed } from 'quill/blots/block.js'
import type Quill from 'quill/core.js'
import { cleanHtml } from '@/components/cleanHtml'

/** As on the page of a record. */
const looks = `
  :host {
    display: block;
    min-height: 1.6em;
    contain: content;
    overflow-x: auto;
    white-space: normal;
    -webkit-user-select: all;
    user-select: all;
  }
  * { pointer-events: none }
  p, ul, ol { margin: 0 }
  ul, ol { padding-left: 2.2em }
  img, video { max-width: 100%; height: auto }
`

/**
 * What was written elsewhere and can't be edited here: it shows in one piece, and goes back as it came. The styles of
 * the editor don't reach into its shadow, and the keyboards of phones delete it as a whole.
 */
export class Piece extends BlockEmbed {
  static blotName = 'piece'
  static tagName = 'TEXT-PIECE'
  static create(html: string) {
    const node = document.createElement('text-piece')
    node.contentEditable = 'false'
    node.dataset.html = html
    node.attachShadow({ mode: 'open' }).innerHTML = `<style>${looks}</style>${cleanHtml(html)}`
    return node
  }
  /** One without a shadow is pasted, and nobody has sanitised what it holds. */
  static value = ({ shadowRoot, dataset }: HTMLElement) => shadowRoot && dataset.html
  /** What is copied. */
  html = () => Piece.value(this.domNode as HTMLElement)
  /** The tools don't change it. */
  format() {}
}

/** Lets the user write above, below and between the pieces of an editor, and remove them. */
export function writeAround(editor: Quill) {
  const addLine = (at: number) => {
    // It is undone together with what made it necessary.
    editor.history.lastRecorded = Date.now()
    editor.insertText(at, '\n')
  }
  const addLines = () => {
    if (editor.root.firstElementChild?.matches('text-piece')) addLine(0)
    if (editor.root.lastElementChild?.matches('text-piece')) addLine(editor.getLength())
  }
  addLines()
  editor.on('text-change', addLines)
  // A tap puts the cursor behind the piece: backspace removes it, and letters leave it as it is.
  editor.root.addEventListener('click', ({ target }) => {
    const piece = editor.scroll.find(target as Node)
    if (piece instanceof Piece) editor.setSelection(editor.getIndex(piece) + 1, 'user')
  })
}

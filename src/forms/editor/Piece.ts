import { BlockEmbed } from 'quill/blots/block.js'
import type Quill from 'quill/core.js'
import { cleanHtml } from '@/components/cleanHtml'

/** Shows a piece as on the page of a record. Here it can only be selected as a whole. */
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
 * Content that can't be edited here, such as a table: it is shown in one piece and saved unchanged. With a shadow root,
 * the editor's styles don't apply to it, and phone keyboards delete it as a whole.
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
  /** An element without a shadow root was pasted, and its HTML isn't sanitised: it is ignored. */
  static value = ({ shadowRoot, dataset }: HTMLElement) => shadowRoot && dataset.html
  /** The HTML that is copied to the clipboard. */
  html = () => Piece.value(this.domNode as HTMLElement)
  /** Formats don't apply to a piece. */
  format() {}
}

/** Lets the user write above, below and between the pieces of an editor, and remove them. */
export function writeAround(editor: Quill) {
  const addLine = (at: number) => {
    // Undo removes the line together with the change that made it necessary.
    editor.history.lastRecorded = Date.now()
    editor.insertText(at, '\n')
  }
  const addLines = () => {
    if (editor.root.firstElementChild?.matches('text-piece')) addLine(0)
    if (editor.root.lastElementChild?.matches('text-piece')) addLine(editor.getLength())
  }
  addLines()
  editor.on('text-change', addLines)
  // A tap puts the cursor after the piece, where backspace removes it and typing doesn't replace it.
  editor.root.addEventListener('click', ({ target }) => {
    const piece = editor.scroll.find(target as Node)
    if (piece instanceof Piece) editor.setSelection(editor.getIndex(piece) + 1, 'user')
  })
}

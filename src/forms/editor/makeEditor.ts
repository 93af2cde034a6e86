import 'quill/dist/quill.core.css'
import { BlockEmbed } from 'quill/blots/block.js'
import Quill, { Parchment, type Range } from 'quill/core.js'
import Blockquote from 'quill/formats/blockquote.js'
import Bold from 'quill/formats/bold.js'
import { ColorAttributor, ColorStyle } from 'quill/formats/color.js'
import { DirectionStyle } from 'quill/formats/direction.js'
import Header from 'quill/formats/header.js'
import Image from 'quill/formats/image.js'
import Indent from 'quill/formats/indent.js'
import Italic from 'quill/formats/italic.js'
import Link from 'quill/formats/link.js'
import List from 'quill/formats/list.js'
import Script from 'quill/formats/script.js'
import Strike from 'quill/formats/strike.js'
import Underline from 'quill/formats/underline.js'
import type { Context } from 'quill/modules/keyboard.js'
import { Piece, writeAround } from './Piece'
import { takeHtml } from './takeHtml'

const { Scope, StyleAttributor } = Parchment

class Divider extends BlockEmbed {
  static blotName = 'divider'
  static tagName = 'HR'
}

/*
 * Formats are kept as styles, because the text is also read where the editor's style sheet is missing. Link, quotation,
 * font, size, margin and text indent have no button, but texts written elsewhere keep theirs.
 */
Quill.register({
  'formats/align': new StyleAttributor('align', 'text-align', {
    scope: Scope.BLOCK,
    whitelist: ['left', 'center', 'right', 'justify'],
  }),
  'formats/lineHeight': new StyleAttributor('lineHeight', 'line-height', { scope: Scope.BLOCK }),
  'formats/letterSpacing': new StyleAttributor('letterSpacing', 'letter-spacing', { scope: Scope.INLINE }),
  'formats/backgroundColor': new ColorAttributor('backgroundColor', 'background-color', {
    scope: Scope.INLINE,
  }),
  'formats/color': ColorStyle,
  'formats/direction': DirectionStyle,
  'formats/font': new StyleAttributor('font', 'font-family', { scope: Scope.INLINE }),
  'formats/size': new StyleAttributor('size', 'font-size', { scope: Scope.INLINE }),
  'formats/textIndent': new StyleAttributor('textIndent', 'text-indent', { scope: Scope.BLOCK }),
  'formats/margin': new StyleAttributor('margin', 'margin-left', { scope: Scope.BLOCK }),
  'formats/piece': Piece,
  'formats/blockquote': Blockquote,
  'formats/bold': Bold,
  'formats/divider': Divider,
  'formats/header': Header,
  'formats/image': Image,
  'formats/indent': Indent,
  'formats/italic': Italic,
  'formats/link': Link,
  'formats/list': List,
  'formats/script': Script,
  'formats/strike': Strike,
  'formats/underline': Underline,
})

/** Enter keeps the font and its size for the next line, as there is no tool to choose them. */
function goOn(this: { quill: Quill }, range: Range, context: Context) {
  const { keyboard } = this.quill
  keyboard.handleEnter(range, context)
  for (const name of ['font', 'size'])
    if (typeof context.format[name] === 'string') this.quill.format(name, context.format[name], 'user')
}

/** Makes an editor in an element. `onImages` gets the images that are pasted or dropped. */
export function makeEditor(element: HTMLElement, html: string, onImages: (files: File[]) => void) {
  const bindings = {
    enter: { key: 'Enter', shiftKey: null, handler: goOn },
    // The Tab key leaves the text. There are buttons for indents.
    tab: null,
    indent: null,
    outdent: null,
    'remove tab': null,
  }
  const editor = new Quill(element, {
    placeholder: '开始输入...',
    modules: {
      uploader: { handler: (_: Range, files: File[]) => onImages(files) },
      keyboard: { bindings },
    },
  })
  const readHtml = takeHtml(editor, html)
  writeAround(editor)
  editor.history.clear()
  return Object.assign(editor, { readHtml })
}

export type Editor = ReturnType<typeof makeEditor>

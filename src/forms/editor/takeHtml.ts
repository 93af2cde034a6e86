import type Quill from 'quill/core.js'
import { AttributeMap, Delta } from 'quill/core.js'
import { cleanHtml } from '@/components/cleanHtml'
import { keepParts } from './keepParts'

const pieces = 'table, video, audio, iframe, pre, figure'
/** The sizes 1 to 7 of `font` elements. */
const sizes = ['10px', '13px', '16px', '18px', '24px', '32px', '48px']

/**
 * Puts a text into an editor, and returns the function that reads it from there. What other clients have written is
 * kept, even if the editor has no tool for it.
 */
export function takeHtml(editor: Quill, html: string) {
  const { clipboard } = editor
  const match = (selector: string, read: (element: HTMLElement, text: Delta) => Delta) =>
    clipboard.addMatcher(selector, (node, text) => read(node as HTMLElement, text))
  const format = (text: Delta, formats: Record<string, unknown>) =>
    text.compose(new Delta().retain(text.length(), formats))

  /** Applies the formats of an element. Those of its inner elements take precedence. */
  const inherit = (text: Delta, formats: AttributeMap) =>
    text.reduce(
      (all, { insert = '', attributes }) => all.insert(insert, AttributeMap.compose(formats, attributes)),
      new Delta(),
    )

  keepWideSpaces(clipboard)
  match('script', () => new Delta())
  match('del, [style*=line-through]', (_, text) => format(text, { strike: true }))
  match('ins, [style*=underline]', (_, text) => format(text, { underline: true }))
  match('img', ({ style }, image) => format(image, { width: style.width || undefined }))
  match('font', (font, text) => {
    const [color, face, size] = ['color', 'face', 'size'].map(name => font.getAttribute(name) ?? undefined)
    return inherit(text, { color, font: face, size: sizes[Number(size) - 1] })
  })
  match('[style*=background]', ({ style }, text) => inherit(text, { backgroundColor: style.backgroundColor }))
  match('center, [class*=ql-align]', ({ className }, text) =>
    inherit(text, { align: /ql-align-(\w+)/.exec(className)?.[1] ?? 'center' }),
  )
  match('mark', (_, text) => inherit(text, { backgroundColor: '#ffff00' }))
  match('p, [style*=text-indent]', ({ className, style }, text) => {
    // The indent tools use the padding, so a padding from elsewhere becomes a margin.
    const insets = [style.marginLeft, /ql-indent/.test(className) ? '' : style.paddingLeft]
    const margin = insets.find(inset => parseFloat(inset) > 0) ?? null
    const indent = parseFloat(style.textIndent)
    // The editor has already turned an indent into a tab. A negative indent without a margin would leave the page.
    const line = indent > 0 ? text.slice(1) : text
    return format(line, { margin, textIndent: margin || indent > 0 ? style.textIndent : null })
  })
  let sanitise = (stored: string) => stored
  match('*', (element, text) => {
    // A table or video makes the whole list or line around it a single piece. Otherwise, the list would be renumbered,
    // and the video would leave its line. The same applies to any element that contains nothing else.
    const isWhole = element.matches('p, ol, ul, blockquote') || text.length() < 3
    const isPiece = element.matches(pieces) || (isWhole && element.querySelector(pieces))
    const piece = isPiece && sanitise(element.outerHTML)
    return piece ? new Delta().insert({ piece }) : text
  })
  const read = keepParts(editor, html)

  // From here on, HTML is pasted: it is sanitised, and takes over the font and the line format at the cursor. A single
  // table cell is pasted as text.
  sanitise = pasted => (pasted.match(/<t[dh]\b/g)?.length === 1 ? '' : cleanHtml(pasted))
  match('*', (_, text) => format(text, { font: null, size: null, margin: null, textIndent: null }))
  clipboard.onPaste = ({ index, length }, pasted) => {
    const formats = editor.getFormat(index)
    const { font, size } = formats
    const here = { ...editor.getLine(index)[0]?.formats(), font, size }
    const text = inherit(clipboard.convert(pasted, formats), here)
    const rest = editor.getLength() - index - length
    editor.updateContents(new Delta().retain(index).delete(length).concat(text), 'user')
    // Put the cursor after the pasted text, even if a piece has added lines.
    editor.setSelection(editor.getLength() - rest, 'user')
  }
  return read
}

/** Keeps wide spaces, with which Chinese paragraphs begin. The editor would turn them into ordinary ones. */
function keepWideSpaces({ matchers: [first] }: Quill['clipboard']) {
  if (!first) return
  const [, read] = first
  first[1] = (node, text, scroll) => {
    const { data, parentElement } = node as Text
    const style = parentElement?.closest('[style*=white-space]')?.getAttribute('style') ?? ''
    // With this style, line breaks in the text count as lines.
    if (/white-space[^;]*:\s*(pre|break)/.test(style)) return new Delta().insert(data)
    Object.assign(node, { data: data.replace(/[\u2003\u3000]/g, '\ue000') })
    const [{ insert = '' } = {}] = read(node, text, scroll).ops
    Object.assign(node, { data })
    return new Delta().insert(String(insert).replaceAll('\ue000', '\u3000'))
  }
}

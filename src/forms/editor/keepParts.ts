import type Quill from 'quill/core.js'
import { Delta } from 'quill/core.js'
import { findUntouched } from './findUntouched'
import { readBlock } from './readBlock'

/*
 * Texts from other clients can contain HTML that the editor doesn't support. So each part that the user hasn't changed
 * is saved exactly as it came, even if other parts have changed.
 */
export interface Part {
  /** Its original HTML. */
  html: string
  /** The HTML after it that doesn't show in the editor, such as a line that is only a border. */
  hidden: string
  /** Its content in the editor, block by block. */
  blocks: readonly string[]
}

/** The names of elements that start a new line. */
const block = '(p|h[1-6]|[ou]l|blockquote|div|section|article|center|hr|table|pre|figure)\\b'
const isBlock = ({ nodeName }: Node) => new RegExp(`^${block}`, 'i').test(nodeName)

/**
 * Keeps lines apart that the editor would join: those with only white space or empty elements between them, and an
 * image and the line below it.
 */
const divideLines = (html: string) =>
  html
    .replace(/<!--.*?-->|<(a|span)\b[^>]*><\/\1>/gs, '')
    .replace(new RegExp(`\\s+(?=<${block})`, 'g'), '')
    .replace(new RegExp(`<img[^>]*>(?=<${block})`, 'g'), '$&<br>')

/** Whether two lines outside of paragraphs would become one, because what was between them has been deleted. */
const runOn = (text: string, next: string) =>
  !new RegExp(`(^|</?${block}[^>]*>)\\s*$`).test(text) && !new RegExp(`^\\s*<${block}`).test(next)

/** Splits a text into block elements and what is between them. Uses the text's own document, where no script runs. */
function separate(text: Element) {
  const parts: Element[] = []
  for (const node of text.childNodes) {
    const { previousSibling: before } = node
    if (!before || isBlock(before) || isBlock(node)) parts.push(text.ownerDocument.createElement('div'))
    parts.at(-1)?.append(node.cloneNode(true))
  }
  return parts.map(part => part.innerHTML)
}

/**
 * Finds the element that frames the whole text, such as a box with a border. An element with other styles, such as a
 * text colour, counts as a part, so that the editor shows them and the user can remove them.
 */
function findFrame(around: Element): Element {
  const [only, other] = around.children
  const isAlone = !other && around.textContent.trim() === only?.textContent.trim()
  if (!isAlone || !only.matches('div:not([align]), section, article')) return around
  const styles = Array.from((only as HTMLElement).style)
  return styles.every(name => /^(margin|padding|border|box|(max-)?width)/.test(name))
    ? findFrame(only)
    : around
}

/** Puts a text into an editor. Returns the function that reads it from there. */
export function keepParts(editor: Quill, html: string) {
  const { body } = new DOMParser().parseFromString(`<body>${html}`, 'text/html')
  const frame = findFrame(body)
  const came = separate(frame).map(html => {
    // Without another line after it, the editor would drop the line break at the end.
    const text = editor.clipboard.convert({ html: divideLines(`${html}<p>.</p>`) })
    return { html, text: text.slice(0, text.length() - 1) }
  })
  frame.textContent = '\ue000'
  let [above = '', below = ''] = body.innerHTML.split('\ue000')
  // Invisible parts at the start and at the end belong to the frame.
  while (came[0]?.text.length() === 0) above += came.shift()?.html
  while (came.at(-1)?.text.length() === 0) below = came.pop()?.html + below
  editor.setContents(came.reduce((all, { text }) => all.concat(text), new Delta()))

  let last = { html: '', hidden: '', blocks: new Set<Element>() }
  const found = [last]
  let start = 0
  for (const { html, text } of came) {
    const lines = text.length() ? editor.getLines(start, text.length()) : []
    const blocks = lines.flatMap(({ domNode }) => (domNode as Element).closest('.ql-editor > *') ?? [])
    start += text.length()
    if (!blocks[0]) last.hidden += html
    else if (last.blocks.has(blocks[0])) {
      // The editor joins adjacent lists.
      last.html += last.hidden + html
      last.hidden = ''
      for (const block of blocks) last.blocks.add(block)
    } else {
      last = { html, hidden: '', blocks: new Set(blocks) }
      found.push(last)
      keepNumber(blocks[0], html)
    }
  }
  const contentOf = (block: Element) => {
    const blot = editor.scroll.find(block)
    const lines = blot ? editor.getLines(editor.getIndex(blot), blot.length()) : []
    const texts = lines.flatMap(line => line.delta().ops)
    // An undo can change the order of the formats.
    return JSON.stringify(
      texts.map(({ insert, attributes = {} }) => [insert, Object.entries(attributes).sort()]),
    )
  }
  const parts = found.map((part): Part => ({ ...part, blocks: Array.from(part.blocks, contentOf) }))

  /** Whether the whole text has been deleted at some point. */
  let isNew = false
  editor.on('text-change', () => {
    isNew ||= editor.getLength() < 2
  })
  return () => {
    const blocks = [...editor.root.children]
    /** Whether this is the empty line that `writeAround` adds above or below a piece at the edge of the text. */
    const isSpare = (at: number) =>
      blocks[at]?.outerHTML === '<p><br></p>' &&
      !(blocks[at - 1] && blocks[at + 1]) &&
      (blocks[at - 1] ?? blocks[at + 1])?.matches('text-piece')
    const texts = blocks.map((block, at) => (isSpare(at) ? '' : readBlock(block)))
    let last: Part | undefined
    for (let next = findUntouched(parts, blocks.map(contentOf)); next; next = next.next) {
      const { part, at } = next
      const before = parts[parts.indexOf(part) - 1]
      texts.fill('', at, at + part.blocks.length)
      // Hidden HTML stays as long as the part before or after it does.
      texts[at] = (before === last ? '' : before?.hidden) + part.html + part.hidden
      last = part
    }
    const lines = texts
      .filter(Boolean)
      .map((text, i, all) => (runOn(all[i - 1] ?? '', text) ? `<div>${text}</div>` : text))
    // The frame is dropped if its whole content was deleted.
    return isNew && !last ? lines.join('') : [above, ...lines, below].join('')
  }
}

/** Restores the first number of a list. The editor would start every list with 1. */
function keepNumber(list: Element, html: string) {
  const first = Number(/^<ol[^>]* start="(\d+)"/.exec(html)?.[1] ?? 1)
  if (first === 1 || !(list instanceof HTMLOListElement)) return
  list.start = first
  list.style.counterReset = `list-0 ${first - 1}`
}

import type Quill from 'quill/core.js'
import { Delta } from 'quill/core.js'
import { findUntouched } from './findUntouched'
import { readBlock } from './readBlock'

/*
 * What others have written can hold more than the editor knows. Each part that nobody has touched goes back as it came,
 * also where something else has changed.
 */
export interface Part {
  /** How it came. */
  html: string
  /** What stands behind it and doesn't show in the editor, such as a line that is only a border. */
  hidden: string
  /** What the editor holds of it, block by block. */
  blocks: readonly string[]
}

/** What stands on lines of its own. */
const block = '(p|h[1-6]|[ou]l|blockquote|div|section|article|center|hr|table|pre|figure)\\b'
const isBlock = ({ nodeName }: Node) => new RegExp(`^${block}`, 'i').test(nodeName)

/**
 * The editor would put two lines into one that have only white space or something empty between them, and an image into
 * the line below.
 */
const divideLines = (html: string) =>
  html
    .replace(/<!--.*?-->|<(a|span)\b[^>]*><\/\1>/gs, '')
    .replace(new RegExp(`\\s+(?=<${block})`, 'g'), '')
    .replace(new RegExp(`<img[^>]*>(?=<${block})`, 'g'), '$&<br>')

/** Of two lines that stand in no paragraph, what kept them apart may be gone. */
const runOn = (text: string, next: string) =>
  !new RegExp(`(^|</?${block}[^>]*>)\\s*$`).test(text) && !new RegExp(`^\\s*<${block}`).test(next)

/** The elements of a text. What stands between two of them is one part, too. Nothing of it may run in the page. */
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
 * A text can stand in a frame as a whole. One that changes how its text looks is a part like others: its user has to see
 * that, and to be able to take it away.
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

/** Puts a text into an editor. Gives what reads it from there. */
export function keepParts(editor: Quill, html: string) {
  const { body } = new DOMParser().parseFromString(`<body>${html}`, 'text/html')
  const frame = findFrame(body)
  const came = separate(frame).map(html => {
    // Without another line behind it, the editor would leave out where this one ends.
    const text = editor.clipboard.convert({ html: divideLines(`${html}<p>.</p>`) })
    return { html, text: text.slice(0, text.length() - 1) }
  })
  frame.textContent = '\ue000'
  let [above = '', below = ''] = body.innerHTML.split('\ue000')
  // What doesn't show above and below all else belongs to it.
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
      // Lists in a row are one to the editor.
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
    // After an undo, the formats stand in another order.
    return JSON.stringify(
      texts.map(({ insert, attributes = {} }) => [insert, Object.entries(attributes).sort()]),
    )
  }
  const parts = found.map((part): Part => ({ ...part, blocks: Array.from(part.blocks, contentOf) }))

  /** All that came was deleted at some moment. */
  let isNew = false
  editor.on('text-change', () => {
    isNew ||= editor.getLength() < 2
  })
  return () => {
    const blocks = [...editor.root.children]
    /** The editor adds a line above the first table and below the last. */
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
      // What is hidden stays as long as one of the parts beside it does.
      texts[at] = (before === last ? '' : before?.hidden) + part.html + part.hidden
      last = part
    }
    const lines = texts
      .filter(Boolean)
      .map((text, i, all) => (runOn(all[i - 1] ?? '', text) ? `<div>${text}</div>` : text))
    // The frame goes when all that it held was deleted.
    return isNew && !last ? lines.join('') : [above, ...lines, below].join('')
  }
}

/** To the editor, the first number of each list is 1. */
function keepNumber(list: Element, html: string) {
  const first = Number(/^<ol[^>]* start="(\d+)"/.exec(html)?.[1] ?? 1)
  if (first === 1 || !(list instanceof HTMLOListElement)) return
  list.start = first
  list.style.counterReset = `list-0 ${first - 1}`
}

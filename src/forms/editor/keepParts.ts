import type Quill from 'quill/core.js'
import { Delta } from 'quill/core.js'
import { readBlock } from './readBlock'

/*
 * What others have written can hold more than the editor knows. Each part that nobody has touched goes back as it came,
 * also where something else has changed.
 */
interface Part {
  /** How it came. */
  html: string
  /** What the editor would write instead. */
  blocks: readonly string[]
}

const isBlock = (node: Node) =>
  node instanceof Element &&
  node.matches('p, h1, h2, h3, h4, h5, h6, ol, ul, blockquote, div, section, article, hr, table, pre, figure')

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

/** A text can stand in a frame as a whole. */
function findFrame(editor: Quill, around: Element): Element {
  const [only, other] = around.childNodes
  if (other || !(only instanceof Element && only.matches('div, section, article'))) return around
  // What it gives to its text, such as a colour, the user has to see and to be able to take away.
  const alone = only.cloneNode() as Element
  alone.textContent = '.'
  const gives = editor.clipboard.convert({ html: alone.outerHTML }).ops.some(({ attributes }) => attributes)
  return gives ? around : findFrame(editor, only)
}

/** Puts a text into an editor. Gives what reads it from there. */
export function keepParts(editor: Quill, html: string) {
  const { body } = new DOMParser().parseFromString(`<body>${html}`, 'text/html')
  const frame = findFrame(editor, body)
  const came = separate(frame).map(html => {
    // Without another line behind it, the editor would leave out where this one ends.
    const text = editor.clipboard.convert({ html: `${html}<p>.</p>` })
    return { html, text: text.slice(0, text.length() - 1) }
  })
  frame.innerHTML = '<!---->'
  const [above, below] = body.innerHTML.split('<!---->')
  editor.setContents(came.reduce((all, { text }) => all.concat(text), new Delta()))

  const found: { html: string; blocks: Set<Element> }[] = []
  let start = 0
  for (const { html, text } of came) {
    const lines = text.length() ? editor.getLines(start, text.length()) : []
    const blocks = lines.flatMap(({ domNode }) => (domNode as Element).closest('.ql-editor > *') ?? [])
    start += text.length()
    const before = found.at(-1)
    // What doesn't show belongs to what stands before it, and lists in a row are one to the editor.
    const isOwn = blocks[0] && before?.blocks.size && !before.blocks.has(blocks[0])
    if (!before || isOwn) found.push({ html, blocks: new Set(blocks) })
    else {
      before.html += html
      for (const block of blocks) before.blocks.add(block)
    }
  }
  const contentOf = (block: Element) => {
    const blot = editor.scroll.find(block)
    const lines = blot ? editor.getLines(editor.getIndex(blot), blot.length()) : []
    return JSON.stringify(lines.map(line => line.delta()))
  }
  const parts = found.map(({ html, blocks }) => ({ html, blocks: Array.from(blocks, contentOf) }))

  return () => {
    const blocks = [...editor.root.children]
    /** The editor adds a line above the first table and below the last. */
    const isSpare = (at: number) =>
      blocks[at]?.outerHTML === '<p><br></p>' &&
      !(blocks[at - 1] && blocks[at + 1]) &&
      (blocks[at - 1] ?? blocks[at + 1])?.matches('text-piece')
    const texts = blocks.map((block, at) => (isSpare(at) ? '' : readBlock(block)))
    for (let part = findUntouched(parts, blocks.map(contentOf)); part; part = part.next) {
      texts.fill('', part.at, part.at + part.blocks.length)
      texts[part.at] = part.html
    }
    return [above, ...texts, below].join('')
  }
}

interface Untouched extends Part {
  /** The block where it begins now. */
  at: number
  next: Untouched | undefined
  /** How many blocks it has together with all that follow. */
  size: number
}

/** The first of the parts that are still there: of those that keep their order, the most. */
function findUntouched(parts: readonly Part[], blocks: readonly string[]) {
  /** The best from each block on. */
  let found: (Untouched | undefined)[] = []
  for (const part of [...parts].reverse()) {
    const behind = found
    found = []
    for (let at = blocks.length - 1; at >= 0; at--) {
      const { length } = part.blocks
      const next = behind[at + length]
      const isHere = length && part.blocks.every((block, i) => block === blocks[at + i])
      const own = isHere ? { ...part, at, next, size: length + (next?.size ?? 0) } : undefined
      found[at] = [own, behind[at], found[at + 1]].reduce((best, other) =>
        (other?.size ?? 0) > (best?.size ?? 0) ? other : best,
      )
    }
  }
  return found[0]
}

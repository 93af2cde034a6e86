/**
 * The content of an editor as HTML that reads the same everywhere: the editor itself keeps all lists flat and
 * numbered, and leaves their looks and the indents to its style sheet.
 */
export function readHtml(root: HTMLElement) {
  const text = root.cloneNode(true) as HTMLElement
  for (const own of text.querySelectorAll('.ql-ui, .ql-cursor')) own.remove()
  for (const list of text.querySelectorAll('ol')) nestList(list)
  for (const block of text.querySelectorAll<HTMLElement>('[class*=ql-indent-]'))
    block.style.paddingLeft = `${3 * indentOf(block)}em`
  const blocks = [...text.children]
  if (isSpare(blocks[0], blocks[1])) blocks.shift()
  if (isSpare(blocks.at(-1), blocks.at(-2))) blocks.pop()
  return blocks
    .map(block => (block as HTMLElement).dataset.html ?? block.outerHTML.replace(/ (?= )/g, '&nbsp;'))
    .join('')
}

/** The editor adds a line above the first piece and below the last. */
const isSpare = (line?: Element, beside?: Element) =>
  line?.outerHTML === '<p><br></p>' && beside?.tagName === 'TEXT-PIECE'

const indentOf = (block: Element) => Number(/ql-indent-(\d)/.exec(block.className)?.[1] ?? 0)

function nestList(flat: HTMLElement) {
  /** The lists that are open, the outermost first. */
  const open: HTMLElement[] = []
  for (const entry of [...flat.children] as HTMLElement[]) {
    const kind = entry.dataset.list
    const tag = kind === 'ordered' ? 'OL' : 'UL'
    const level = indentOf(entry)
    if (open[level]?.tagName === tag) open.length = level + 1
    else open.length = Math.min(open.length, level)
    while (open.length <= level) {
      const list = document.createElement(tag)
      const outer = open.at(-1)
      if (outer) (outer.lastElementChild ?? outer.appendChild(document.createElement('li'))).append(list)
      else flat.before(list)
      open.push(list)
    }
    entry.removeAttribute('class')
    if (!/checked/.test(kind ?? '')) entry.removeAttribute('data-list')
    open[level]?.append(entry)
  }
  flat.remove()
}

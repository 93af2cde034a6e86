/**
 * A block of an editor as HTML that reads the same everywhere: the editor itself keeps all lists flat and numbered, and
 * leaves their looks and the indents to its style sheet.
 */
export function readBlock(block: Element) {
  const text = document.createElement('div')
  text.append(block.cloneNode(true))
  // Marks of the editor, and formats that still wait for their first letter.
  for (const mark of text.querySelectorAll('span, strong, em, u, s, a, sub, sup'))
    if (/^\ufeff?$/.test(mark.textContent) && !mark.querySelector('img')) mark.remove()
  for (const line of text.querySelectorAll('p, li, h1, h2, h3, h4, h5, h6, blockquote'))
    if (!line.hasChildNodes()) line.innerHTML = '<br>'
  for (const list of text.querySelectorAll('ol')) nestList(list)
  for (const block of text.querySelectorAll<HTMLElement>('[class*=ql-indent-]'))
    block.style.paddingLeft = `${3 * indentOf(block)}em`
  // Elsewhere several spaces would be one, and one at the beginning none: a line that holds nothing else would be gone.
  return (block as HTMLElement).dataset.html ?? text.innerHTML.replace(/ (?= )|(<[^/>]+>) /g, '$1&nbsp;')
}

const indentOf = (block: Element) => Number(/ql-indent-(\d)/.exec(block.className)?.[1] ?? 0)

function nestList(flat: HTMLOListElement) {
  /** The lists that are open, the outermost first, and how many numbers each level has had. */
  const open: HTMLElement[] = []
  const numbers = [flat.start - 1]
  for (const entry of [...flat.children] as HTMLElement[]) {
    const kind = entry.dataset.list
    const tag = kind === 'ordered' ? 'OL' : 'UL'
    const level = indentOf(entry)
    if (open[level]?.tagName === tag) open.length = level + 1
    else open.length = Math.min(open.length, level)
    while (open.length <= level) {
      const list = document.createElement(tag)
      if (list instanceof HTMLOListElement) number(list, open.length, numbers[open.length])
      const outer = open.at(-1)
      if (outer) (outer.querySelector(':scope > li:last-child') ?? outer).append(list)
      else flat.before(list)
      open.push(list)
    }
    entry.removeAttribute('class')
    if (!/checked/.test(kind ?? '')) entry.removeAttribute('data-list')
    open[level]?.append(entry)
    numbers.length = level + 1
    numbers[level] = (numbers[level] ?? 0) + Number(tag === 'OL')
  }
  flat.remove()
}
/** As in the editor: after other entries the numbers go on, and inner lists have letters. */
function number(list: HTMLOListElement, level: number, before = 0) {
  if (before) list.start = before + 1
  if (level % 3) list.style.listStyleType = level % 3 === 1 ? 'lower-alpha' : 'lower-roman'
}

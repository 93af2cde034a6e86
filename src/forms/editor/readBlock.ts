/**
 * Gives the HTML of a block, so that it looks the same without the editor's style sheet. In the editor itself, all
 * lists are flat `ol` elements, and the style sheet draws their bullets, numbers and indents.
 */
export function readBlock(block: Element) {
  const text = document.createElement('div')
  text.append(block.cloneNode(true))
  // Remove the editor's own elements, and formats that were chosen but not used yet.
  for (const mark of text.querySelectorAll('span, strong, em, u, s, a, sub, sup'))
    if (/^\ufeff?$/.test(mark.textContent) && !mark.querySelector('img')) mark.remove()
  for (const line of text.querySelectorAll('p, li, h1, h2, h3, h4, h5, h6, blockquote'))
    if (!line.hasChildNodes()) line.innerHTML = '<br>'
  for (const list of text.querySelectorAll('ol')) nestList(list)
  for (const block of text.querySelectorAll<HTMLElement>('[class*=ql-indent-]'))
    block.style.paddingLeft = `${3 * indentOf(block)}em`
  // Browsers join repeated spaces and drop a leading one. A line with nothing else would disappear.
  return (block as HTMLElement).dataset.html ?? text.innerHTML.replace(/ (?= )|(<[^/>]+>) /g, '$1&nbsp;')
}

const indentOf = (block: Element) => Number(/ql-indent-(\d)/.exec(block.className)?.[1] ?? 0)

function nestList(flat: HTMLOListElement) {
  /** The open lists, outermost first, and the last number on each level. */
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
/** Numbers a list as the editor does: it continues after bullets, and inner lists have letters. */
function number(list: HTMLOListElement, level: number, before = 0) {
  if (before) list.start = before + 1
  if (level % 3) list.style.listStyleType = level % 3 === 1 ? 'lower-alpha' : 'lower-roman'
}

import { expect, test } from 'vitest'
import { readBlock } from './readBlock'

const read = (html: string) => {
  const root = document.createElement('div')
  root.innerHTML = html
  return readBlock(root.children[0] as Element)
}
const entry = (kind: string, text: string, rest = '') =>
  `<li data-list="${kind}"${rest}><span class="ql-ui"></span>${text}</li>`

test.each([
  [
    'kinds',
    `<ol>${entry('bullet', 'a')}${entry('ordered', 'b')}</ol>`,
    '<ul><li>a</li></ul><ol><li>b</li></ol>',
  ],
  [
    'levels',
    `<ol>${entry('ordered', 'a')}${entry('bullet', 'b', ' class="ql-indent-1"')}${entry('ordered', 'c')}</ol>`,
    '<ol><li>a<ul><li>b</li></ul></li><li>c</li></ol>',
  ],
  [
    'skipped levels',
    `<ol>${entry('bullet', 'a', ' class="ql-indent-1"')}</ol>`,
    '<ul><ul><li>a</li></ul></ul>',
  ],
  ['ticks', `<ol>${entry('checked', 'a')}</ol>`, '<ul><li data-list="checked">a</li></ul>'],
  [
    'styles',
    `<ol>${entry('bullet', 'a', ' style="line-height: 2"')}</ol>`,
    '<ul><li style="line-height: 2">a</li></ul>',
  ],
])('lists keep their %s', (_, written, expected) => {
  expect(read(written)).toBe(expected)
})

test('indents and repeated spaces show without the style sheet of the editor', () => {
  expect(read('<p class="ql-indent-2">a   b c</p>')).toBe(
    '<p class="ql-indent-2" style="padding-left: 6em;">a&nbsp;&nbsp; b c</p>',
  )
})

test('a line that holds only a space keeps its height', () => {
  expect(read('<p> </p>')).toBe('<p>&nbsp;</p>')
})

import { expect, test } from 'vitest'
import { makeEditor } from './makeEditor'

const edit = (html: string) =>
  makeEditor(document.body.appendChild(document.createElement('div')), html, () => {})
const table = '<table class="plan">\n  <tbody><tr><td>a  b</td></tr></tbody>\n</table>'

test.each([
  ['a table', `<p>1</p>${table}<p>2</p>`],
  ['tables alone', table + table],
  ['a table in a list', `<ol><li>1</li><li>2${table}</li></ol>`],
  ['a table in a frame', `<div>1<div class="wide">${table}</div></div>`],
  ['a video in a line', '<p>1<video src="a.mp4"></video>2</p>'],
  ['a size', '<p><span style="font-size: 24px;">1</span></p>'],
  ['an indent', '<p style="text-indent: 2em;">1</p>'],
  ['a negative indent with its margin', '<p style="margin-left: 2em; text-indent: -2em;">1</p>'],
  ['a line indented in this editor', '<p class="ql-indent-1" style="padding-left: 3em;">1</p>'],
])('the editor keeps %s', (_, html, kept = html) => {
  expect(edit(html).readHtml()).toBe(kept)
})

test.each([
  [
    'the size of a font element',
    '<p><font size="5">1</font></p>',
    '<p><span style="font-size: 24px;">12</span></p>',
  ],
  [
    'the width of a picture',
    '<p><img src="https://x.example/a.png" style="width: 50%"></p>',
    '<p><img src="https://x.example/a.png" width="50%">2</p>',
  ],
  ['its inset', '<p style="padding-left: 2em;">1</p>', '<p style="margin-left: 2em;">12</p>'],
  ['a deletion as strikethrough', '<p><del>1</del></p>', '<p><s>12</s></p>'],
  ['its wide spaces', '<p>\u3000\u30001</p>', '<p>\u3000\u300012</p>'],
  ['its alignment', '<h1 class="ql-align-center">1</h1>', '<h1 style="text-align: center;">12</h1>'],
  ['the alignment of a center element', '<center>1</center>', '<p style="text-align: center;">12</p>'],
  ['its colour', '<p><mark>1</mark></p>', '<p><span style="background-color: #ffff00;">12</span></p>'],
  ['its lines', '<p style="white-space: pre-wrap">0\n1</p>', '<p>0</p><p>12</p>'],
])('a changed line keeps %s', (_, html, kept) => {
  const editor = edit(html)
  editor.insertText(editor.getLength() - 1, '2', 'user')
  expect(editor.readHtml()).toBe(kept)
})

test.each([
  ['a list keeps its first number', '<ol start="3"><li>', '</li></ol>'],
  ['a formatted line above stays separate', '<b>1</b>\n<p>', '</p>'],
  ['bars above and below stay', '<div class="bar"></div><p>', '</p><div class="bar"></div>'],
  ['a table below a picture stays a table', `<img src="https://x.example/a.png">${table}<p>`, '</p>'],
  ['a frame stays around its only paragraph', '<div style="border: 1px solid"><p>', '</p></div>'],
])('when the user types, %s', (_, above, below) => {
  const editor = edit(`${above}2${below}`)
  editor.insertText(editor.getLength() - 1, '3', 'user')
  expect(editor.readHtml()).toBe(`${above}23${below}`)
})

test.each([
  ['marks', '<p><mark>2</mark></p>'],
  ['boxes', '<div style="border: 1px solid"><p>2</p><p>3</p></div>'],
  ['letters and numbers of lists', '<ol type="A" start="3"><li>2<br>3</li></ol>'],
  ['blank lines', '<p>&nbsp;</p>'],
  ['red lines', '<hr style="border-color: red">'],
])('%s from other clients stay when something else is written and undone', (_, html) => {
  const editor = edit(`${html}<p>1</p>${html}`)
  editor.insertText(editor.getLength() - 1, '\n4', 'user')
  editor.insertText(0, '0\n', 'user')
  editor.history.undo()
  expect(editor.readHtml()).toBe(`${html}<p>1</p>${html}`)
})

test.each([
  ['blank lines', '\n', '\n'],
  ['comments', '<!---->', '<!-- end -->'],
])('a text in a frame with %s around it is split into its paragraphs', (_, above, below) => {
  const frame = (text: string) => `${above}<div class="a">${text}</div>${below}`
  const editor = edit(frame('<p><mark>1</mark></p><p>2</p>'))
  editor.insertText(editor.getLength() - 1, '3', 'user')
  expect(editor.readHtml()).toBe(frame('<p><mark>1</mark></p><p>23</p>'))
})

test.each(['2', '3'])('a line that is only a border stays when the %s next to it changes', text => {
  const rule = '<div style="border-bottom: 1px solid"></div>'
  const editor = edit(`<p>2</p>${rule}<p>3</p>`)
  editor.insertText(editor.getText().indexOf(text), '1', 'user')
  expect(editor.readHtml()).toBe(`<p>2</p>${rule}<p>3</p>`.replace(text, `1${text}`))
})

test('there is always a line to write in above and below a table', () => {
  const editor = edit(`<p>1</p>${table}`)
  const lines = () => Array.from(editor.root.children, line => line.tagName).join()
  expect(lines()).toBe('P,TEXT-PIECE,P')
  editor.deleteText(0, 2, 'user')
  expect(lines()).toBe('P,TEXT-PIECE,P')
  editor.history.undo()
  expect(editor.readHtml()).toBe(`<p>1</p>${table}`)
})

test('lines outside of paragraphs stay apart when the rule between them is deleted', () => {
  const editor = edit('1<hr><b>2</b>')
  editor.deleteText(2, 1, 'user')
  expect(editor.readHtml()).toBe('1<div><b>2</b></div>')
})

test.each([
  ['size', '<p><span style="font-size: 20px;">', '</span></p>'],
  ['alignment', '<p style="text-align: right;">', '</p>'],
])('lines that are typed or pasted after others take over their %s', (_, above, below) => {
  const editor = edit(`${above}1${below}`)
  editor.clipboard.onPaste({ index: 1, length: 0 }, { html: '<p>2</p><p>3</p>' })
  editor.focus()
  editor.root.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  editor.insertText(5, '4', 'user')
  expect(editor.readHtml()).toBe(['12', '3', '4'].map(text => above + text + below).join(''))
})

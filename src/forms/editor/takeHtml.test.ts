import { expect, test } from 'vitest'
import { makeEditor } from './makeEditor'
import { readHtml } from './readHtml'

const edit = (html: string) =>
  makeEditor(document.body.appendChild(document.createElement('div')), html, () => {})
const table = '<table class="plan">\n  <tbody><tr><td>a  b</td></tr></tbody>\n</table>'

test.each([
  ['a table', `<p>1</p>${table}<p>2</p>`],
  ['tables alone', table + table],
  ['a table in a list', `<ol><li>1</li><li>2${table}</li></ol>`],
  [
    'a table in a frame',
    `<div>1<div class="wide">${table}</div></div>`,
    `<p>1</p><div class="wide">${table}</div>`,
  ],
  ['a video in a line', '<p>1<video src="a.mp4"></video>2</p>'],
  ['a size', '<p><span style="font-size: 24px;">1</span></p>'],
  [
    'a size from before there were styles',
    '<p><font size="5">1</font></p>',
    '<p><span style="font-size: 24px;">1</span></p>',
  ],
  [
    'the width of a picture',
    '<p><img src="https://x.example/a.png" style="width: 50%"></p>',
    '<p><img src="https://x.example/a.png" width="50%"></p>',
  ],
  ['an indent', '<p style="text-indent: 2em;">1</p>'],
  ['an indent to the left with its margin', '<p style="margin-left: 2em; text-indent: -2em;">1</p>'],
  ['an inset line', '<p style="padding-left: 2em;">1</p>', '<p style="margin-left: 2em;">1</p>'],
  ['a line inset here', '<p class="ql-indent-1" style="padding-left: 3em;">1</p>'],
])('the editor keeps %s', (_, html, kept = html) => {
  expect(readHtml(edit(html).root)).toBe(kept)
})

test('there is always a line to write in beside a table', () => {
  const editor = edit(`<p>1</p>${table}`)
  const lines = () => Array.from(editor.root.children, line => line.tagName).join()
  expect(lines()).toBe('P,TEXT-PIECE,P')
  editor.deleteText(0, 2, 'user')
  expect(lines()).toBe('P,TEXT-PIECE,P')
  editor.history.undo()
  expect(readHtml(editor.root)).toBe(`<p>1</p>${table}`)
})

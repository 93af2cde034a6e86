import { expect, test } from 'vitest'
import { breakLines } from './breakLines'

const texts = (text: string) => breakLines(text, 248).map(line => line.text + (line.ends ? '|' : ''))

test.each([
  ['after a full line of Chinese characters', '字'.repeat(30), ['字'.repeat(17), '字'.repeat(13)]],
  ['before a word that would cross the edge', `${'字'.repeat(16)}abcd`, ['字'.repeat(16), 'abcd']],
  ['between two words', `${'字'.repeat(15)}ab cdef`, [`${'字'.repeat(15)}ab `, 'cdef']],
  ['after a word that still fits', `${'字'.repeat(15)}abcd字`, [`${'字'.repeat(15)}abcd`, '字']],
  ['at a line feed, real or written as \\n', '一\n二\\n三', ['一|', '二|', '三']],
])('breaks a text %s', (_, text, lines) => {
  expect(texts(text)).toEqual(lines)
})

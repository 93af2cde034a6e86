import { expect, test } from 'vitest'
import { breakLines } from './breakLines'

const texts = (text: string) => breakLines(text, 248).map(line => line.text + (line.ends ? '|' : ''))

test.each([
  ['a full line of Chinese characters', '字'.repeat(30), ['字'.repeat(17), '字'.repeat(13)]],
  ['a word that would cross the edge', `${'字'.repeat(16)}abcd`, ['字'.repeat(16), 'abcd']],
  ['a word behind a shorter one', `${'字'.repeat(15)}ab cdef`, [`${'字'.repeat(15)}ab `, 'cdef']],
  ['a word that still fits', `${'字'.repeat(15)}abcd字`, [`${'字'.repeat(15)}abcd`, '字']],
  ['a line feed, real or written', '一\n二\\n三', ['一|', '二|', '三']],
])('breaks %s', (_, text, lines) => {
  expect(texts(text)).toEqual(lines)
})

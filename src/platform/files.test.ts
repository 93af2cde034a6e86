import { expect, test } from 'vitest'
import { useOfDownload } from './files'

test.each([
  ['report.pdf', 'open'],
  ['clip.mp4', 'album'],
  ['all.zip', 'none'],
  ['report.PDF', 'none'],
  ['first.second.pdf', 'none'],
  ['pdf', 'none'],
])('the use of a downloaded %s is %s', (name, use) => {
  expect(useOfDownload(name)).toBe(use)
})

// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** Many phones never get a newer web view than the oldest one that the README names. */
const newer = {
  // The compiler knows one language for the server and the app.
  calls:
    /\b(findLast|findLastIndex|toReversed|toSorted|toSpliced|with|hasOwn|structuredClone|checkVisibility)\(/,
  // The build can't say these in an older way. Behind a question for it they may embellish something.
  styles: /:has\(|\d[dls]v[hw]\b|\dcq[whib]|@(container|layer|scope)\b/,
}
const asked = /@supports[^{]*\{([^{}]*\{[^{}]*\})*\s*\}/g

test('the app needs nothing that the web views of older phones lack', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(ts|vue|css)$/.test(file) && !/\.(test|trial)\.ts$/.test(file))
    .filter(file => {
      const text = readFileSync(`src/${file}`, 'utf8').replace(asked, '')
      return newer.calls.test(text) || newer.styles.test(text)
    })
  expect(files).toEqual([])
})

// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** Features that the oldest web view in the README lacks. Many phones never get a newer one. */
const newer = {
  // The compiler accepts these, because its `lib` setting also covers the server and newer browsers.
  calls:
    /\b(findLast|findLastIndex|toReversed|toSorted|toSpliced|with|hasOwn|structuredClone|checkVisibility)\(/,
  // The build can't replace these with older CSS. They are allowed inside @supports.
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

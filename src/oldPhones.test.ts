// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** The compiler knows one language for the server and the app, but many phones never get a newer web view. */
const newer = /\.(findLast|findLastIndex|toReversed|toSorted|toSpliced|with)\(/

test('the app calls nothing that the web views of older phones lack', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(file => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
    .filter(file => newer.test(readFileSync(`src/${file}`, 'utf8')))
  expect(files).toEqual([])
})

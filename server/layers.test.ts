// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** The README lists what the server consists of, from the bottom up; an entry with a slash is a folder. */
const list = [...readFileSync('server/README.md', 'utf8').matchAll(/^- `([\w/.]+)`:/gm)].map(
  ([, entry]) => entry as string,
)
const layerOf = (file: string) => list.findIndex(entry => file === entry || file.startsWith(entry))

const files = readdirSync('server', { recursive: true, encoding: 'utf8' })
  .map(file => file.replaceAll('\\', '/'))
  .filter(file => /\.[jt]s$/.test(file) && !file.endsWith('.test.ts'))

test('every file stands in the list of the README, and imports only from those above it', () => {
  expect(files.filter(file => layerOf(file) < 0)).toEqual([])
  const upwards = files.flatMap(file => {
    const text = readFileSync(`server/${file}`, 'utf8')
    const imported = [...text.matchAll(/(?:from|import\(|new URL\() ?'(\.[^']+)'/g)].map(([, path]) =>
      new URL(path as string, `file:///${file}`).pathname.slice(1).replace(/(\.ts)?$/, '.ts'),
    )
    return imported.filter(other => layerOf(other) > layerOf(file)).map(other => `${file} → ${other}`)
  })
  expect(upwards).toEqual([])
})

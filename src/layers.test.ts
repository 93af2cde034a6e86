// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, test } from 'vitest'

/** All source files but tests and their helpers. */
const filesOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map(file => file.replaceAll('\\', '/'))
    .filter(file => /\.(js|ts|vue)$/.test(file) && !/\.(test|trial)\.ts$/.test(file))

/** The layers in the order in which a guide lists them. An entry that ends with a slash is a folder. */
const listed = (guide: string) =>
  [...readFileSync(guide, 'utf8').matchAll(/^- `([\w/.]+)`:/gm)].map(([, entry]) => entry as string)

const imports = /(?:from|import\(|import|new URL\() ?'((?:@|\.\.?)\/[^']+)'/g

test.each([
  { folder: 'src', guide: 'README.md', layers: listed('README.md').toReversed(), starts: /^\w+\.(ts|vue)$/ },
  { folder: 'server', guide: 'server/README.md', layers: listed('server/README.md'), starts: undefined },
])(
  'in $folder each file imports only from its own layer and those below it, as $guide lists them',
  ({ folder, layers, starts }) => {
    const files = filesOf(folder)
    const layerOf = (file: string) =>
      layers.findIndex(entry =>
        entry.endsWith('/')
          ? `${file}/`.startsWith(entry)
          : [entry, entry.replace(/\.\w+$/, '')].includes(file),
      )
    // The files directly in src/, which start the app, are above all layers.
    expect(files.filter(file => layerOf(file) < 0 && !starts?.test(file))).toEqual([])

    const isAbove = (path: string, file: string) =>
      layerOf(file) >= 0 && (layerOf(path) < 0 || layerOf(path) > layerOf(file))
    const upwards = files.flatMap(file =>
      [...readFileSync(`${folder}/${file}`, 'utf8').matchAll(imports)]
        .map(([, path = '']) => path.replace(/^@\//, '') || path)
        .map(path => (path.startsWith('.') ? posix.join(posix.dirname(file), path) : path))
        .filter(path => path.startsWith('..') || path.endsWith('.trial') || isAbove(path, file))
        .map(path => `${file} → ${path}`),
    )
    expect(upwards).toEqual([])
  },
)

test('in the record kit each folder imports only from those below it, as docs/records.md lists them', () => {
  const layers = listed('docs/records.md').toReversed()
  const layerOf = (path: string) => layers.findIndex(layer => path.startsWith(layer))
  const folder = 'src/records'
  const files = filesOf(folder)
  expect(files.filter(file => file.includes('/') && layerOf(file) < 0)).toEqual([])

  // Only static imports count: declarations load their pages with import() when these are first opened.
  const upwards = files.flatMap(file =>
    [...readFileSync(`${folder}/${file}`, 'utf8').matchAll(/from '(\.[^']+)'/g)]
      .map(([, path = '']) => posix.join(posix.dirname(file), path))
      .filter(path => layerOf(path) > layerOf(file))
      .map(path => `${file} → ${path}`),
  )
  expect(upwards).toEqual([])
})

// @vitest-environment node
import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { expect, test } from 'vitest'

/** The product: neither tests nor what helps them. */
const filesOf = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map(file => file.replaceAll('\\', '/'))
    .filter(file => /\.(js|ts|vue)$/.test(file) && !/\.(test|trial)\.ts$/.test(file))

/** The guides list what the app and the server consist of; an entry with a slash is a folder. */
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
    // What starts the app stands above all folders.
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

test('the rooms of the record kit stand on each other, and all of them on what declarations are written with', () => {
  const rooms = listed('docs/records.md').toReversed()
  const roomOf = (path: string) => rooms.findIndex(room => path.startsWith(room))
  const folder = 'src/records'
  const files = filesOf(folder)
  expect(files.filter(file => file.includes('/') && roomOf(file) < 0)).toEqual([])

  // A declaration loads its pages when they are first opened.
  const upwards = files.flatMap(file =>
    [...readFileSync(`${folder}/${file}`, 'utf8').matchAll(/from '(\.[^']+)'/g)]
      .map(([, path = '']) => posix.join(posix.dirname(file), path))
      .filter(path => roomOf(path) > roomOf(file))
      .map(path => `${file} → ${path}`),
  )
  expect(upwards).toEqual([])
})

import { existsSync } from 'node:fs'
import { expect, test } from 'vitest'
import { pageTable } from '@/utils/pageTable'
import { menu } from './menu'

const tiles = menu.flatMap(group => group.modules.flatMap(module => module.tiles))
const shown = tiles.filter(tile => tile.route)

const repeated = (values: (string | undefined)[]) =>
  values.filter((value, place) => value !== undefined && values.indexOf(value) !== place)

test('every tile opens an existing page and has a picture', () => {
  expect(shown.length).toBeGreaterThan(100)
  const lost = shown.filter(tile => !pageTable.some(route => route === tile.route.split('?')[0]))
  expect(lost, 'src/utils/pageTable.ts lacks these').toEqual([])
  const bare = shown.filter(tile => !existsSync(`public${tile.icon}`))
  expect(bare, '`npm run pictures` draws what is missing').toEqual([])
})

test('no page, permission or record type is in the tree twice', () => {
  expect(repeated(shown.map(tile => tile.route))).toEqual([])
  expect(repeated(shown.map(tile => tile.icon))).toEqual([])
  expect(repeated(tiles.map(tile => tile.right))).toEqual([])
  expect(repeated(tiles.map(tile => tile.marking))).toEqual([])
  for (const tile of tiles) expect(repeated([...tile.buttons])).toEqual([])
})

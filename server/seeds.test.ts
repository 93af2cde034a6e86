// @vitest-environment node
import { rmSync } from 'node:fs'
import { expect, onTestFinished, test, vi } from 'vitest'
import { Database } from './database'
import { kinds } from './kinds'
import { addSeeds } from './seeds'
import { newFolder, password } from './server.trial'
import { refuse } from './values'

test('a server with new record types starts on old data, even if their seeds are refused', () => {
  const folder = newFolder()
  const database = new Database(folder)
  onTestFinished(() => {
    database.close()
    rmSync(folder, { recursive: true })
  })
  addSeeds(database, password, ['project_list'])
  const count = () => database.get<{ count: number }>('SELECT count(*) AS count FROM records')?.count
  const before = count()

  const car = kinds.get('car_apply')
  if (!car) throw new Error('no cars')
  vi.spyOn(car, 'limits').mockImplementation(() => refuse('车辆使用中'))
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  for (const _ of [1, 2]) addSeeds(database, password, ['car_apply'])

  expect(count()).toBe(before)
  expect(warn.mock.calls.flat().join()).toContain('车辆使用中')
  expect(warn).toHaveBeenCalledTimes(2)
})

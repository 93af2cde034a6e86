// @vitest-environment node
import { renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createApp } from './app'
import { LiveCall } from './call'
import { Database } from './database'
import type { Call } from './declarations'
import { newFolder, password, startTrial } from './server.trial'
import { refuse } from './values'

test('starting the server on a damaged file fails with an error that says what to do', () => {
  const dataDir = newFolder()
  onTestFinished(() => rmSync(dataDir, { recursive: true }))
  writeFileSync(join(dataDir, 'business.db'), 'damaged '.repeat(1000))
  const start = () => createApp({ dataDir, defaultPassword: password })
  expect(start).toThrow(
    `The data is damaged. Put back a copy, or delete this folder to start over: ${dataDir}`,
  )
})

test('nothing is confirmed while the data file is missing', async () => {
  const dataDir = newFolder()
  const trial = await startTrial({ dataDir, seeds: ['project_list'] })
  const staff = await trial.as('staff')
  const add = () => staff('/project/project/add', { project_name: '新项目' })
  expect(await add()).toMatchObject({ code: 200 })

  const info = vi.spyOn(console, 'info').mockImplementation(() => {})
  const file = join(dataDir, 'business.db')
  renameSync(file, `${file}.old`)
  expect(await add()).toMatchObject({ code: 0, msg: '服务器数据已被删除，请重新启动服务器' })
  expect(info.mock.calls.join()).toContain(`Restart the server to start over in ${dataDir}`)
  renameSync(`${file}.old`, file)
  expect(await add()).toMatchObject({ code: 200 })
})

test('a refused call leaves no records behind, even when their ids are given out again', () => {
  const folder = newFolder()
  const database = new Database(folder)
  onTestFinished(() => {
    database.close()
    rmSync(folder, { recursive: true })
  })
  const session = { user: 1, space: 1, rights: [] }
  const add = (type: string) => {
    const { id } = new LiveCall(database, session).add(type, { name: type })
    return {
      id,
      type: database.typeOf(id),
      names: [...database.records(type, 1).values()].map(({ data }) => data.name),
    }
  }
  const refused = () => {
    expect(add('firm').names).toEqual(['firm'])
    refuse('不行')
  }
  expect(() => database.transaction(refused)).toThrow('不行')
  expect(database.transaction(() => add('department'))).toMatchObject({ type: 'department' })
  expect(database.records('firm', 1).size).toBe(0)
})

test('cached values are computed again only after a change to a type that they depend on', () => {
  const folder = newFolder()
  const database = new Database(folder)
  onTestFinished(() => {
    database.close()
    rmSync(folder, { recursive: true })
  })
  const call = () => new LiveCall(database, { user: 1, space: 1, rights: [] })
  const worked: string[] = []
  const count = (marking: string) => (call: Call) =>
    call.cachedForAll(`number of ${marking}`, call => {
      worked.push(marking)
      return call.all(marking).length
    })
  const both = (asked: Call) =>
    asked.cachedForAll('number of both', call => count('firm')(call) + count('post')(call))
  const after = (change: () => void) => {
    worked.length = 0
    change()
    // `both` has to depend on firms, too, even if this call has already cached their number.
    const asked = call()
    count('firm')(asked)
    return [both(asked), ...worked]
  }
  expect(after(() => {})).toEqual([0, 'firm', 'post'])
  expect(after(() => {})).toEqual([0])
  expect(after(() => call().add('post', { name: '钢筋工' }))).toEqual([1, 'post'])
  expect(after(() => call().add('department', { name: '工程部' }))).toEqual([1])
  const firm = call().add('firm', { name: '一公司' })
  expect(after(() => {})).toEqual([2, 'firm'])
  const rest = call()
  rest.without(firm, () => expect(both(rest)).toBe(1))
  expect(both(rest)).toBe(2)
})

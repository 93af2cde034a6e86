// @vitest-environment node
import { type ChildProcess, spawn } from 'node:child_process'
import { rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { afterAll, expect, test } from 'vitest'
import type { Data } from './define'
import { newFolder, password, send } from './server.trial'

const folder = newFolder()
let server: ChildProcess
afterAll(() => {
  server.kill()
  rmSync(folder, { recursive: true })
})

const freePort = () =>
  new Promise<number>(resolve => {
    const probe = createServer().listen(0, () => {
      const address = probe.address()
      probe.close(() => resolve(typeof address === 'object' && address ? address.port : 0))
    })
  })

async function start() {
  const port = await freePort()
  server = spawn('node', ['build/run.js', './server/alone.ts'], {
    env: { ...process.env, PORT: String(port), DATA_DIR: folder },
  })
  await new Promise(resolve => server.stdout?.once('data', resolve))
  const url = `http://127.0.0.1:${port}`
  const { token } = (await send(`${url}/admin/user/login`, { account: 'staff', password })).data
  return (path: string, body?: object) => send(url + path, body, token)
}

test('a server killed while it writes loses nothing that it has confirmed', {
  timeout: 300_000,
}, async () => {
  const call = await start()
  const confirmed: number[] = []
  const dead = new Promise(resolve => server.once('exit', resolve))
  const writer = async () => {
    for (let line = 0; ; line++) {
      const { data } = await call('/project/project/add', { project_name: `断电${line}`, approve_status: 1 })
      confirmed.push(data.id)
      if (confirmed.length === 60) server.kill('SIGKILL')
    }
  }
  await Promise.allSettled([writer(), writer(), writer(), writer()])
  await dead

  const again = await start()
  const search = { search_field: { project_name: '断电' } }
  const { list } = (await again('/project/project/list', search)).data
  const kept = new Map<number, Data>(list.map((project: Data) => [project.id, project]))
  expect(confirmed.filter(id => !kept.has(id))).toEqual([])
  // No record is half saved: all of them wait for their approver.
  expect(list.every((project: Data) => project.btn.is_recall)).toBe(true)
  expect((await again(`/project/project/look/${list[0].id}`)).data.process_node).toHaveLength(1)
})

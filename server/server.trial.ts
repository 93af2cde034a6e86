import { mkdtempSync, rmSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll } from 'vitest'
import { createApp, type Options } from './app'
import type { Data } from './values'

export const password = '480297'

export const newFolder = () => mkdtempSync(join(tmpdir(), 'business-'))

/** Calls the server as the app does: POST with a body, GET without. */
export async function send(url: string, body?: object, token = ''): Promise<Data> {
  const answer = await fetch(url, {
    headers: { Token: token, ...(body && { 'Content-Type': 'application/json' }) },
    ...(body && { method: 'POST', body: JSON.stringify(body) }),
  })
  return (await answer.json()) as Data
}

/** Starts a server for the tests of one file, over real HTTP. */
export async function startTrial({ dataDir = newFolder(), ...options }: Partial<Options> = {}) {
  const handle = createApp({ dataDir, defaultPassword: password, ...options })
  const server = createServer((request, response) =>
    handle(request, response, () => response.writeHead(404).end('somebody else answers')),
  )
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  afterAll(() => {
    server.closeAllConnections()
    server.close()
    handle.close()
    rmSync(dataDir, { recursive: true })
  })
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`

  const signIn = (account: string, secret = password) =>
    send(`${url}/admin/user/login`, { account, password: secret })
  /** Signs in, and returns a function for the user's calls. */
  async function as(account: string) {
    const { token, id } = (await signIn(account)).data
    const call = (path: string, body?: object) => send(url + path, body, token)
    return Object.assign(call, { token: token as string, id: id as number })
  }
  /** Lets both approvers agree to a record, and returns the last answer. */
  async function approve(type: string, process_id: number) {
    let answer: Data = {}
    for (const account of ['manager', 'director']) {
      const approver = await as(account)
      answer = await approver('/system/process/approve', { type, process_id, approve_status: 99 })
    }
    return answer
  }
  return { url, paths: handle.paths, signIn, as, approve }
}

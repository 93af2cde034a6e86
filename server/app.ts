import type { IncomingMessage, ServerResponse } from 'node:http'
import { accountCalls, login, register, sessionOf } from './accounts'
import { guarded, type Run, routesOf } from './answers'
import { processActions, processCalls } from './approval'
import { bodyOf } from './body'
import { LiveCall, type Push } from './call'
import { Database } from './database'
import type { Answers, Call, Session } from './declarations'
import { fileCalls, sendFile, storageUpload } from './files'
import { declaredCalls, kinds } from './kinds'
import { liveCalls, sendStream } from './live'
import { plant } from './seeds'
import { settingCalls } from './settings'
import { Refusal } from './values'
import { workspaceCalls } from './workspace'

export interface Options {
  /** The folder that holds the server's data and what users upload. */
  dataDir: string
  /** The password of new accounts. */
  defaultPassword: string
  /** The record types whose first records are planted, together with all that these can refer to. Default: all. */
  seeds?: readonly string[]
  /** Hands a notification to the service that reaches the phones. Default: it goes to the log. */
  push?: (message: Push) => void
}

interface Route {
  run: Run
  /** The only method by which it is asked. Default: either. */
  method?: string
  /** Needs nobody to be signed in. */
  open?: true
  /** The same again within three seconds is the same tap. */
  once?: true
  takesFile?: true
}
const repeated = 3000

/**
 * How long a connection may rest, in milliseconds. Node's own five seconds end some in the moment in which a phone sends
 * its next call.
 */
export const keepAliveTimeout = 120_000

/** Answers the calls of the business server, and leaves everything else to `next`. */
export function createApp({ dataDir, defaultPassword, seeds, push = logPush }: Options) {
  const database = new Database(dataDir)
  plant(database, defaultPassword, seeds)
  const routes = allRoutes(defaultPassword)
  const own = new Set(['files', 'live', ...[...routes.keys()].map(path => path.split('/')[1])])
  const taps = new Map<number, { action: string; time: number }>()

  async function handle(request: IncomingMessage, response: ServerResponse, next: () => void) {
    const [path = '', query = ''] = (request.url ?? '').split('?')
    if (!own.has(path.split('/')[1])) return next()
    response.setHeader('Access-Control-Allow-Origin', '*')
    const { method = '' } = request
    if (method === 'OPTIONS') {
      response.writeHead(204, {
        'Access-Control-Allow-Headers': 'Token, Content-Type',
        'Access-Control-Allow-Methods': 'GET, POST',
        'Access-Control-Max-Age': '86400',
      })
      return response.end()
    }
    let answer: { status: number; text: string }
    try {
      const [, file] = /^\/files\/([^/]+)$/.exec(path) ?? []
      if (file && ['GET', 'HEAD'].includes(method))
        return sendFile(database, file, response, method === 'GET')
      const [, token, part] = /^\/live\/([^/]+)\/([^/]+)$/.exec(path) ?? []
      if (part && method === 'GET') return sendStream(database, token, part, response)
      answer = { status: 200, text: await result(request, method, path, query) }
    } catch (error) {
      if (request.destroyed && !request.complete) return
      answer = failure(error, `${method} ${path}`)
    }
    response.writeHead(answer.status, { 'Content-Type': 'application/json; charset=utf-8' }).end(answer.text)
  }

  async function result(request: IncomingMessage, method: string, path: string, query: string) {
    if (!['GET', 'POST'].includes(method)) throw new Refusal('不支持的请求方式', 405, 405)
    const cut = path.lastIndexOf('/')
    const exact = routes.get(path)
    const route = exact ?? routes.get(path.slice(0, cut))
    if (!route) throw new Refusal('地址不存在', 404, 404, 'No type and no file declares this path')
    if (route.method && route.method !== method)
      throw new Refusal('不支持的请求方式', 405, 405, `Takes ${route.method}`)
    const session = route.open ? nobody : sessionOf(database, request.headers.token, 'login')
    if (!session) throw new Refusal('登录已失效，请重新登录', 100)

    const body =
      method === 'GET'
        ? Object.fromEntries(new URLSearchParams(query))
        : await bodyOf(request, route.takesFile ?? false)
    const call = new LiveCall(database, session, {
      body,
      id: exact ? '' : path.slice(cut + 1),
      origin: `${'encrypted' in request.socket ? 'https' : 'http'}://${request.headers.host}`,
    })
    const action = route.once ? JSON.stringify([path, body]) : ''
    const tap = taps.get(session.user)
    if (action && tap?.action === action && Date.now() - tap.time < repeated) return wrap(call, null)

    const text = database.transaction(() => wrap(call, route.run(call)))
    if (action) taps.set(session.user, { action, time: Date.now() })
    for (const message of call.pushes) push(message)
    return text
  }

  return Object.assign(handle, { close: () => database.close() })
}

const nobody: Session = { user: 0, space: -1, rights: [] }

const wrap = ({ message }: Call, data: unknown) =>
  JSON.stringify({ code: 200, msg: message, data: data ?? null })

function failure(error: unknown, request: string) {
  const known = error instanceof Refusal
  if (!known) console.error(request, error)
  else if (error.reason) console.info(`${request}: ${error.reason}`)
  const { code, status, message } = known ? error : new Refusal('服务器出错，请稍后再试', 500, 500)
  return { status, text: JSON.stringify({ code, msg: message, data: null }) }
}

const logPush = ({ device, title, type, process_id }: Push) =>
  console.info(`Notification for ${device}: ${title} (${type} ${process_id})`)

function allRoutes(defaultPassword: string): ReadonlyMap<string, Route> {
  const plain = (answers: Answers, more: Omit<Route, 'run'> = {}) =>
    Object.entries(answers).map(([path, answer]): [string, Route] => [
      path,
      { run: guarded(answer, () => {}), ...more },
    ])
  const ofTypes = [...kinds.values()].flatMap(kind =>
    kind.api.flatMap(base =>
      routesOf(kind).map(({ name, ...route }): [string, Route] => [`${base}/${name}`, route]),
    ),
  )
  return new Map([
    ...ofTypes,
    ...plain(
      { '/admin/user/login': login, '/admin/user/register': register(defaultPassword) },
      { open: true },
    ),
    ...plain({ '/storage/upload': storageUpload }, { open: true, takesFile: true }),
    ...plain(fileCalls, { takesFile: true }),
    ...plain(processActions, { once: true }),
    ...plain({
      ...accountCalls,
      ...liveCalls,
      ...processCalls,
      ...settingCalls,
      ...workspaceCalls,
      ...Object.fromEntries(declaredCalls),
    }),
  ])
}

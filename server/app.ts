import type { IncomingMessage, ServerResponse } from 'node:http'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import { accountCalls, changePassword, login, register, type Slow, sessionOf } from './accounts'
import { guarded, type Run, routesOf } from './answers'
import { processActions, processCalls } from './approval'
import { bodyOf } from './body'
import { LiveCall, type Push } from './call'
import { Database, troubleWith } from './database'
import type { Answers, Call, Session } from './declarations'
import { fileCalls, needUploader, sendFile, storageUpload } from './files'
import { declaredCalls, kinds } from './kinds'
import { liveCalls, sendStream } from './live'
import { addSeeds } from './seeds'
import { settingCalls } from './settings'
import { tellDue } from './types/notices'
import { Refusal } from './values'
import { workspaceCalls } from './workspace'

export interface Options {
  /** The folder for the server's data and uploaded files. */
  dataDir: string
  /** The password of the example accounts, and of new ones that are registered without a password. */
  defaultPassword: string
  /** The record types whose seeds are added, together with all types that these refer to. Default: all. */
  seeds?: readonly string[]
  /** Sends a notification to a phone. Default: writes it to the log. */
  push?: (message: Push) => void
}

interface Limits {
  /** The only HTTP method that is accepted. Default: GET and POST. */
  method?: string
  /** Works without signing in. */
  open?: true
  /** A call repeated within three seconds is confirmed, but not carried out again: it comes from the same tap. */
  once?: true
  takesFile?: true
}
/** `run` answers synchronously. `prepare` does slow work first, such as hashing a password, and returns a `run`. */
type Route = Limits & ({ run: Run; prepare?: never } | { run?: never; prepare: Slow })
const repeated = 3000

/**
 * How long idle connections stay open, in milliseconds. With Node's default of five seconds, some are closed just when
 * a phone sends its next call.
 */
export const keepAliveTimeout = 120_000

/** Answers the calls of the business server, and leaves everything else to `next`. */
export function createApp(options: Options) {
  const { dataDir, defaultPassword, push = logPush } = options
  const database = open(options)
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
      answer = failure(troubleWith(dataDir, error) ?? error, `${method} ${path}`)
    }
    response.setHeader('Content-Type', 'application/json; charset=utf-8')
    // Reports on several years take megabytes, and building sites have slow connections.
    const isPacked = answer.text.length > 1000 && /\bgzip\b/.test(`${request.headers['accept-encoding']}`)
    if (isPacked) response.setHeader('Content-Encoding', 'gzip')
    response.writeHead(answer.status).end(isPacked ? await promisify(gzip)(answer.text) : answer.text)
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
        : await bodyOf(
            request,
            route.takesFile ?? false,
            route.open && (start => needUploader(database, start)),
          )
    const call = new LiveCall(database, session, {
      body,
      id: exact ? '' : path.slice(cut + 1),
      origin: `${'encrypted' in request.socket ? 'https' : 'http'}://${request.headers.host}`,
    })
    const action = route.once ? JSON.stringify([path, body]) : ''
    const tap = taps.get(session.user)
    if (action && tap?.action === action && Date.now() - tap.time < repeated) return wrap(call, null)

    const run = route.run ?? (await route.prepare(call))
    const text = database.transaction(() => wrap(call, run(call)))
    if (action) taps.set(session.user, { action, time: Date.now() })
    for (const message of call.pushes) push(message)
    return text
  }

  /** Sends the notices that are due. */
  function tick() {
    try {
      for (const { space } of database.all<{ space: number }>('SELECT DISTINCT space FROM accounts')) {
        const call = new LiveCall(database, { ...nobody, space })
        database.transaction(() => tellDue(call))
        for (const message of call.pushes) push(message)
      }
    } catch (error) {
      failure(troubleWith(dataDir, error) ?? error, 'Timed notices')
    }
  }
  tick()
  const clock = setInterval(tick, 10_000).unref()

  return Object.assign(handle, {
    /** The paths of all calls. A record's id can follow them. */
    paths: [...routes.keys()],
    close() {
      clearInterval(clock)
      database.close()
    },
  })
}

/** Opens the database. If its file can't be used, the error says what to do instead of showing a stack trace. */
function open({ dataDir, defaultPassword, seeds }: Options) {
  try {
    const database = new Database(dataDir)
    addSeeds(database, defaultPassword, seeds)
    return database
  } catch (error) {
    const trouble = troubleWith(dataDir, error)
    throw trouble ? Object.assign(new Error(), { message: trouble.reason, stack: trouble.reason }) : error
  }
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
  const plain = (answers: Answers, more: Limits = {}) =>
    Object.entries(answers).map(([path, answer]): [string, Route] => [
      path,
      { run: guarded(answer, () => {}), ...more },
    ])
  const slow = (calls: { readonly [path: string]: Slow }, more: Limits = {}) =>
    Object.entries(calls).map(([path, prepare]): [string, Route] => [path, { prepare, ...more }])
  const ofTypes = [...kinds.values()].flatMap(kind =>
    kind.api.flatMap(base =>
      routesOf(kind).map(({ name, ...route }): [string, Route] => [`${base}/${name}`, route]),
    ),
  )
  return new Map([
    ...ofTypes,
    ...slow(
      { '/admin/user/login': login, '/admin/user/register': register(defaultPassword) },
      { open: true },
    ),
    ...slow({ '/admin/user/edit_pwd': changePassword }),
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

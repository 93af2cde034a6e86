import { readFileSync } from 'node:fs'
import { request as ask, createServer } from 'node:http'
import { createRequire } from 'node:module'
import type { AddressInfo } from 'node:net'
import type { BrowserContext, Page } from 'playwright-core'

/*
 * Runs the app as Capacitor does on Android: its native bridge is in the page before any script, and the test answers
 * in place of the phone.
 */

const bridge = readFileSync(
  createRequire(import.meta.url).resolve('@capacitor/android/capacitor/src/main/assets/native-bridge.js'),
  'utf8',
)

// biome-ignore lint/suspicious/noExplicitAny: each method has its own
type Options = any
interface Call {
  callbackId: string
  pluginId: string
  methodName: string
  options: Options
}

export class Shell {
  /** Storage of the Preferences plugin, which stays when the web view loses its own. */
  readonly kept = new Map<string, string>()
  /** The installed plugins with their methods. */
  readonly plugins: Record<string, Record<string, (options: Options) => unknown>> = {
    App: { exitApp: () => {} },
    CapacitorHttp: { request: sendByPhone },
    Preferences: {
      keys: () => ({ keys: [...this.kept.keys()] }),
      get: ({ key }) => ({ value: this.kept.get(key) ?? null }),
      set: ({ key, value }) => void this.kept.set(key, value),
      remove: ({ key }) => void this.kept.delete(key),
    },
    PushNotifications: {
      requestPermissions: () => ({ receive: 'granted' }),
      register: () => this.tell('PushNotifications', 'registration', { value: 'this phone' }),
      unregister: () => {},
      removeAllDeliveredNotifications: () => {},
    },
    SplashScreen: { hide: () => {} },
  }
  /** The plugin methods that the app has called, such as "App.exitApp". */
  readonly asked: string[] = []
  private readonly listeners = new Map<string, Call>()
  private readonly untold = new Map<string, object>()
  private page: Page | undefined

  async enter(context: BrowserContext) {
    await context.exposeBinding('toPhone', ({ page }, text: string) => {
      this.page = page
      return this.hear(JSON.parse(text))
    })
    const names = Object.keys(this.plugins)
    const headers = names.map(name => ({
      name,
      methods: [
        ...Object.keys(this.plugins[name] ?? {}).map(method => ({ name: method, rtype: 'promise' })),
        { name: 'addListener' },
      ],
    }))
    await context.addInitScript(`
      window.androidBridge = { postMessage: text => void toPhone(text) }
      window.Capacitor = { Plugins: ${JSON.stringify(Object.fromEntries(names.map(name => [name, {}])))} }
      ${bridge}
      window.Capacitor.PluginHeaders = ${JSON.stringify(headers)}`)
  }

  /** Sends an event of a plugin. If the app has no listener for it yet, its first listener gets the event later. */
  async tell(plugin: string, event: string, data: object = {}) {
    const listener = this.listeners.get(`${plugin}.${event}`)
    if (listener) await this.reply(listener, { success: true, save: true, data })
    else this.untold.set(`${plugin}.${event}`, data)
  }

  /** The system ends the app. */
  close() {
    this.listeners.clear()
  }

  private async hear(call: Call) {
    const { pluginId, methodName, options } = call
    if (methodName === 'addListener') {
      const event = `${pluginId}.${options.eventName}`
      this.listeners.set(event, call)
      const data = this.untold.get(event)
      if (this.untold.delete(event)) await this.tell(pluginId, options.eventName, data)
      return
    }
    this.asked.push(`${pluginId}.${methodName}`)
    try {
      const data = await this.plugins[pluginId]?.[methodName]?.(options)
      await this.reply(call, { success: true, data })
    } catch (error) {
      await this.reply(call, { success: false, error: { message: String(error), ...(error as object) } })
    }
  }

  private async reply({ callbackId }: Call, answer: object) {
    const script = `androidBridge.onmessage({ data: ${JSON.stringify(JSON.stringify({ callbackId, ...answer }))} })`
    // The page may be gone by now.
    await this.page?.evaluate(script).catch(() => {})
  }
}

/** Sends a request as Capacitor does: JSON comes back parsed, whatever the `responseType`. */
async function sendByPhone({ url, method, headers, data, dataType, responseType }: Options) {
  const body = dataType === 'file' ? Buffer.from(data, 'base64') : data
  const answer = await fetch(url, { method, headers, body })
  const content = Buffer.from(await answer.arrayBuffer())
  const isJson = answer.headers.get('Content-Type')?.includes('application/json')
  const text = content.toString(responseType === 'arraybuffer' && !isJson ? 'base64' : 'utf8')
  return { url, status: answer.status, data: isJson ? JSON.parse(text) : text }
}

/** A proxy to the business server, with another address and without CORS: phones can call it, browsers can't. */
export async function strictServer(address: string) {
  const server = createServer((request, response) => {
    const { method, headers, url = '' } = request
    if (method === 'OPTIONS') return response.writeHead(405).end()
    const passed = ask(new URL(url, address), { method, headers }, answer => {
      const { 'access-control-allow-origin': _, ...kept } = answer.headers
      answer.pipe(response.writeHead(answer.statusCode ?? 500, kept))
    })
    request.pipe(passed)
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  return { server, url: `http://127.0.0.1:${(server.address() as AddressInfo).port}` }
}

import { readFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { extname, join } from 'node:path'
import { text } from 'node:stream/consumers'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'
import { answer } from './signedIn'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.woff2': 'font/woff2',
}
const packed = ['.html', '.js', '.css', '.svg']

/**
 * Serves a folder like a production web server: compressed, and with files cached forever if their name has a hash.
 * Also answers the calls to the business server.
 */
export async function serve(folder: string) {
  const files = new Map<string, Promise<Buffer>>()
  const load = async (path: string) => {
    const file = await readFile(join(folder, path))
    return packed.includes(extname(path)) ? promisify(gzip)(file) : file
  }
  const server = createServer(async (request, response) => {
    const { pathname } = new URL(request.url ?? '', 'http://localhost')
    if (/^\/(admin|system|finance|basics)\//.test(pathname)) {
      const asked = JSON.parse((await text(request)) || '{}')
      const data = answer(pathname, String(request.headers.token), asked)
      response.setHeader('Content-Type', 'application/json')
      return response.end(JSON.stringify({ code: 200, msg: '', data }))
    }
    const path = pathname.endsWith('/') ? `${pathname}index.html` : pathname
    const kind = extname(path)
    if (!files.has(path)) files.set(path, load(path))
    try {
      const body = await files.get(path)
      response.setHeader('Content-Type', types[kind] ?? 'application/octet-stream')
      response.setHeader(
        'Cache-Control',
        path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
      )
      if (packed.includes(kind)) response.setHeader('Content-Encoding', 'gzip')
      response.end(body)
    } catch {
      response.writeHead(404).end()
    }
  })
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done))
  return { url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`, close: () => server.close() }
}

import { createServer } from 'node:http'
import { loadEnv } from 'vite'
import { createApp, keepAliveTimeout } from './app'

/* The business server without the app. */

const env = { ...loadEnv('', process.cwd(), ''), ...process.env }
const handle = createApp({
  dataDir: env.DATA_DIR || 'data',
  defaultPassword: env.VITE_DEFAULT_PASSWORD ?? '',
})
const port = Number(env.PORT) || 8080
const server = createServer((request, response) =>
  handle(request, response, () =>
    response.writeHead(404, { 'Content-Type': 'application/json' }).end('{"code":404}'),
  ),
)
server.keepAliveTimeout = keepAliveTimeout
server.listen(port, () => console.log(`The business server listens on port ${port}`))

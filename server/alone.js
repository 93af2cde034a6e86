import { createServer } from 'node:http'
import { fileURLToPath } from 'node:url'
import { loadEnv, runnerImport } from 'vite'

// The business server without the app. Vite reads the same TypeScript here as inside its own server.
const env = { ...loadEnv('', process.cwd(), ''), ...process.env }
const { module } = await runnerImport(fileURLToPath(new URL('./app.ts', import.meta.url)), {
  configFile: false,
})
const handle = module.createApp({
  dataDir: env.DATA_DIR || 'data',
  defaultPassword: env.VITE_DEFAULT_PASSWORD ?? '',
})
const port = Number(env.PORT) || 8080
const server = createServer((request, response) =>
  handle(request, response, () =>
    response.writeHead(404, { 'Content-Type': 'application/json' }).end('{"code":404}'),
  ),
)
server.keepAliveTimeout = module.keepAliveTimeout
server.listen(port, () => console.log(`The business server listens on port ${port}`))

import type { IncomingMessage, ServerResponse } from 'node:http'
import { fileURLToPath } from 'node:url'
import { loadEnv, type Plugin, runnerImport } from 'vite'

type Handle = (request: IncomingMessage, response: ServerResponse, next: () => void) => void

/** Runs the stand-in business server inside Vite's own server, on the same port. */
export function businessServer(): Plugin {
  const attach = async (use: (handle: Handle) => void) => {
    const { module } = await runnerImport<typeof import('./app')>(
      fileURLToPath(new URL('./app.ts', import.meta.url)),
      { configFile: false },
    )
    const env = { ...loadEnv('', process.cwd(), ''), ...process.env }
    use(
      module.createApp({ dataDir: env.DATA_DIR || 'data', defaultPassword: env.VITE_DEFAULT_PASSWORD ?? '' }),
    )
  }
  return {
    name: 'business-server',
    // The data of the company is not among the files that a browser may fetch, and the business server itself says
    // who may call it.
    config: () => ({
      server: {
        cors: false,
        fs: { deny: ['.env', '.env.*', '*.{crt,pem}', '**/.git/**', '**/data/**', '**/*.db*'] },
        watch: { ignored: ['**/data/**'] },
      },
      preview: { cors: false },
    }),
    // Vitest starts a server for the tests; they bring their own company.
    configureServer: server =>
      process.env.VITEST ? undefined : attach(handle => server.middlewares.use(handle)),
    configurePreviewServer: server => attach(handle => server.middlewares.use(handle)),
  }
}

import { fileURLToPath } from 'node:url'
import { loadEnv, type Plugin, type PreviewServer, runnerImport, type ViteDevServer } from 'vite'

/** Runs the stand-in business server inside Vite's own server, on the same port. */
export function businessServer(): Plugin {
  const attach = async ({ middlewares, httpServer }: ViteDevServer | PreviewServer) => {
    const { module } = await runnerImport<typeof import('./app')>(
      fileURLToPath(new URL('./app.ts', import.meta.url)),
    )
    const env = { ...loadEnv('', process.cwd(), ''), ...process.env }
    middlewares.use(
      module.createApp({ dataDir: env.DATA_DIR || 'data', defaultPassword: env.VITE_DEFAULT_PASSWORD ?? '' }),
    )
    if (httpServer && 'keepAliveTimeout' in httpServer) httpServer.keepAliveTimeout = module.keepAliveTimeout
  }
  return {
    name: 'business-server',
    // Browsers can't fetch the company's data as files, and the business server handles CORS itself.
    config: () => ({
      server: {
        cors: false,
        fs: { deny: ['.env', '.env.*', '*.{crt,pem}', '**/.git/**', '**/data/**', '**/*.db*'] },
        watch: { ignored: ['**/data/**'] },
      },
      preview: { cors: false },
    }),
    // Vitest starts a Vite server, too, but the tests start their own business servers.
    configureServer: server => (process.env.VITEST ? undefined : attach(server)),
    configurePreviewServer: attach,
  }
}

import type { Plugin, PreviewServer, ViteDevServer } from 'vite'

/** Prints the accounts and their password below the server's address. */
export function welcome(): Plugin {
  const extend = (server: ViteDevServer | PreviewServer) => {
    const { config, printUrls } = server
    server.printUrls = () => {
      printUrls()
      config.logger.info(`
  Accounts  admin, staff, manager, director
  Password  ${config.env.VITE_DEFAULT_PASSWORD}
`)
    }
  }
  return { name: 'welcome', configureServer: extend, configurePreviewServer: extend }
}

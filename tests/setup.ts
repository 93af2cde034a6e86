import { execFile } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'
import type { TestProject } from 'vitest/node'
import { createApp } from '../server/app'
import { browserOptions, chromium } from './chromium'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the one browser of the run is reached. */
    browser: string
    /** Holds the built app in `dist` and what a new business server starts with in `data`. */
    folder: string
  }
}

/** Runs once, before the first flow. */
export default async function setup(project: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), 'flows-'))
  const build = () => {
    const own = { VITE_API_URL: '', VITE_ASSET_HOST: '', VITE_STORAGE_URL: '', NODE_ENV: 'production' }
    const words = ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'error']
    return promisify(execFile)(
      process.execPath,
      [...words, '--outDir', join(folder, 'dist'), '--emptyOutDir'],
      {
        env: { ...process.env, ...own },
      },
    )
  }
  const [browser] = await Promise.all([chromium.launchServer(browserOptions()), build()])
  createApp({
    dataDir: join(folder, 'data'),
    defaultPassword: project.vite.config.env.VITE_DEFAULT_PASSWORD,
  }).close()
  project.provide('browser', browser.wsEndpoint())
  project.provide('folder', folder)
  project.onTestsRerun(async () => void (await build()))

  return async () => {
    await browser.close()
    await rm(folder, { recursive: true })
  }
}

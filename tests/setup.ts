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
    /** WebSocket address of the browser that all flows share. */
    browser: string
    /** Contains the built app in `dist`, and the initial data of each business server in `data`. */
    folder: string
  }
}

const settings = { VITE_API_URL: '', VITE_ASSET_HOST: '', VITE_STORAGE_URL: '', NODE_ENV: 'production' }

async function build(dist: string) {
  const words = ['node_modules/vite/bin/vite.js', 'build', '--outDir', dist, '--emptyOutDir']
  await promisify(execFile)(process.execPath, words, { env: { ...process.env, ...settings } })
}

/** Runs once, before the first flow. */
export default async function setup(project: TestProject) {
  const folder = await mkdtemp(join(tmpdir(), 'flows-'))
  const dist = join(folder, 'dist')
  await build(dist)
  project.onTestsRerun(() => build(dist))

  const defaultPassword = project.vite.config.env.VITE_DEFAULT_PASSWORD
  createApp({ dataDir: join(folder, 'data'), defaultPassword }).close()

  const browser = await chromium.launchServer(browserOptions())
  project.provide('browser', browser.wsEndpoint())
  project.provide('folder', folder)
  return async () => {
    await browser.close()
    await rm(folder, { recursive: true })
  }
}

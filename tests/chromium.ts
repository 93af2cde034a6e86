import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium } from 'playwright-core'

// The headless shell comes first: it draws no windows, which halves the time that the flows take.
const names = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'chrome',
]

function onPath(name: string) {
  return (process.env.PATH ?? '')
    .split(delimiter)
    .map(folder => join(folder, name))
    .find(isProgram)
}
function isProgram(file: string) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}
const installed = () => process.env.CHROMIUM || names.map(onPath).find(Boolean)

/** The Chromium that CHROMIUM names, else one on the PATH. As root on Debian, installs one if there is none. */
function findChromium() {
  if (!installed() && process.getuid?.() === 0 && onPath('apt-get')) {
    console.log('No Chromium found: installing one …')
    const run = (...words: string[]) => execFileSync('apt-get', ['-q', ...words], { stdio: 'inherit' })
    run('update')
    run('install', '-y', '--no-install-recommends', 'chromium-headless-shell', 'fonts-noto-cjk')
  }
  const found = installed()
  if (!found) throw new Error('Chromium is missing. Install it, or name the program in the setting CHROMIUM.')
  return found
}

/** Launch options for the tests and the benchmark. */
export const browserOptions = () => ({
  executablePath: findChromium(),
  args: ['--disable-background-networking', '--disable-component-update', '--disable-sync'],
})

export { chromium }

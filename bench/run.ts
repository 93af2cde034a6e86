import { cpSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { build } from 'vite'
import { browserOptions, chromium } from '../tests/chromium'
import { buildApp } from './buildApp'
import { coldStart, type Start } from './coldStart'
import { listOpen } from './listOpen'
import { listReturn } from './listReturn'
import { serve } from './serve'

const rounds = 25
const folder = mkdtempSync(join(tmpdir(), 'bench-'))
process.on('exit', () => rmSync(folder, { recursive: true }))

const strangers = await buildApp(join(folder, 'app'))
await build({
  configFile: false,
  root: resolve('bench/minimal'),
  base: './',
  logLevel: 'error',
  plugins: [vue(), components({ dirs: [], dts: false, resolvers: [VantResolver()] })],
  build: { outDir: join(folder, 'minimal') },
})
cpSync('bench/static.html', join(folder, 'static/index.html'))

const sites = {
  'static page': await serve(join(folder, 'static')),
  'minimal app': await serve(join(folder, 'minimal')),
  'this app': await serve(join(folder, 'app')),
}
type Site = keyof typeof sites
const starts: Record<Site, Start[]> = { 'static page': [], 'minimal app': [], 'this app': [] }

const browser = await chromium.launch(browserOptions())
const opens: number[] = []
for (let round = 0; round < rounds; round++) {
  for (const [name, { url }] of Object.entries(sites))
    starts[name as Site].push(await coldStart(browser, url))
  opens.push(await listOpen(browser, sites['this app'].url))
}

const lengths = [10, 1000]
const returns: number[][] = lengths.map(() => [])
for (let round = 0; round < 9; round++)
  for (const [place, length] of lengths.entries())
    returns[place]?.push(await listReturn(browser, sites['this app'].url, length))

const middle = (times: number[]) => times.sort((a, b) => a - b)[times.length >> 1] ?? Number.NaN
const median = (site: Site, what: keyof Start) => middle(starts[site].map(start => start[what]))
const row = (site: Site) => ({
  'first paint, ms': Math.round(median(site, 'firstPaint')),
  'sign-in usable, ms': Math.round(median(site, 'usable')),
  'tap to next page, ms': Math.round(median(site, 'nextPage')) || '–',
  requests: median(site, 'requests'),
  'kB (gzip)': Math.round(median(site, 'bytes') / 100) / 10,
})
console.log(`Medians of ${rounds} cold starts in turns, processor slowed 4 times`)
console.table(Object.fromEntries((Object.keys(sites) as Site[]).map(site => [site, row(site)])))

const ratio = (what: keyof Start, yardstick: Site) => median('this app', what) / median(yardstick, what)
const [short = 0, long = 0] = returns.map(middle)
const open = middle(opens)
console.log(`From a tile of the workbench to the first cards of its list: ${open.toFixed()} ms`)
console.log(
  `Opening a record and coming back: ${short.toFixed()} ms with 10 loaded, ${long.toFixed()} ms with 1,000`,
)

// To add a measurement, write a file like listOpen.ts, call it above and add its goal here.
const goals: [string, number, number][] = [
  ['first paint / static page', ratio('firstPaint', 'static page'), 1.5],
  ['sign-in usable / minimal app', ratio('usable', 'minimal app'), 1.25],
  ['kB until sign-in is usable', median('this app', 'bytes') / 1000, 100],
  ['first cards of a list / next page of the minimal app', open / median('minimal app', 'nextPage'), 3.5],
  ['a record and back with 1,000 loaded / with 10', long / short, 2],
  ['pages that load code of another module', strangers.length, 0],
]
for (const [what, value, limit] of goals)
  console.log(
    `${value <= limit ? 'reached' : 'MISSED '}  ${what}: ${Number(value.toFixed(2))} (at most ${limit})`,
  )
for (const stranger of strangers) console.log(`         ${stranger}`)

await browser.close()
for (const site of Object.values(sites)) site.close()

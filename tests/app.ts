import { randomUUID } from 'node:crypto'
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium, type Page } from 'playwright-core'
import { preview } from 'vite'
import { afterAll, expect, inject, onTestFinished } from 'vitest'
import { businessServer } from '../server/plugin'
import { defaultPassword } from '../src/utils/settings'
import { growOld } from './oldest'

/*
 * Helpers for flows in a real browser with the screen of a phone. All test files share the browser. Each has its own
 * business server, which starts with fresh data. Every step waits until it is possible.
 */

const folder = inject('folder')
const data = await mkdtemp(join(tmpdir(), 'data-'))
await cp(join(folder, 'data'), data, { recursive: true })
process.env.DATA_DIR = data
const [browser, server] = await Promise.all([
  chromium.connect(inject('browser')),
  preview({
    configFile: false,
    plugins: [businessServer()],
    build: { outDir: join(folder, 'dist') },
    preview: { port: 0 },
    logLevel: 'error',
  }),
])
export const appUrl = server.resolvedUrls?.local[0] ?? ''
afterAll(async () => {
  await browser.close()
  await server.close()
  await rm(data, { recursive: true })
})

/** Initial localStorage of all phones in a test file. */
export const storedByAll: Record<string, string> = {}

/**
 * Starts the app on a new phone, which is closed after the test. `stored` goes into its localStorage, and `prepare`
 * runs before the app starts.
 */
export async function newPhone(
  stored: Record<string, string> = {},
  prepare?: (context: BrowserContext) => Promise<void>,
) {
  const localStorage = Object.entries({ ...storedByAll, ...stored }).map(([name, value]) => ({ name, value }))
  const context = await browser.newContext({
    viewport: { width: 375, height: 740 },
    isMobile: true,
    hasTouch: true,
    locale: 'zh-CN',
    // No animations: while pages slide, the texts of the old page still show.
    reducedMotion: 'reduce',
    storageState: { cookies: [], origins: [{ origin: new URL(appUrl).origin, localStorage }] },
  })
  await growOld(context)
  await context.addInitScript(waitLonger)
  await context.addInitScript(keepToasts)
  await context.addInitScript(timeTaps)
  await prepare?.(context)
  const phone = new Phone(await context.newPage())
  onTestFinished(async ({ task }) => {
    if (task.result?.state === 'fail') {
      const path = join(tmpdir(), `${randomUUID()}.png`)
      await phone.page.screenshot({ path })
      console.log(`The phone at the end of "${task.name}": ${path}`)
    }
    await context.close()
    if (phone.errors.length) throw new Error(`The app reported errors:\n${phone.errors.join('\n')}`)
  })
  await phone.open()
  return phone
}

/** Signs in on a new phone. It then shows the home tab. */
export async function signIn(account: 'admin' | 'staff' | 'manager' | 'director') {
  const phone = await newPhone({ isFirstOpen: 'true' })
  await phone.fill('登录账号', account)
  await phone.fill('密码', defaultPassword)
  await phone.tap('我已阅读并同意')
  await phone.tap('登录')
  await phone.page.waitForFunction(() => localStorage.getItem('buttonAuth'))
  await phone.open()
  return phone
}

/** Approves a record as the manager and then the director, or as `approvers`. They open it from its list. */
export async function approve(
  list: string,
  title: string,
  approvers: readonly ('manager' | 'director')[] = ['manager', 'director'],
) {
  for (const account of approvers) {
    const approver = await signIn(account)
    await approver.open(list)
    await approver.tap(title)
    await approver.tap('审批')
    await approver.tap('确认同意')
    await approver.toast('操作成功')
  }
}

declare global {
  interface Window {
    toasts: string[]
    /** Changes with each tap that reaches the page. */
    taps: number
    /** The `timeStamp` of all mouse events. */
    tapTime: number
    /** Sets `tapTime` to the moment when the page shows this text. On a busy machine, a test would notice it late. */
    awaited: string | undefined
  }
}

/** Runs in the page: keeps the app from taking the fast taps of tests for double taps, except those of `doubleTap`. */
function timeTaps() {
  window.tapTime = Number.POSITIVE_INFINITY
  const look = () => {
    if (window.awaited === undefined || !document.body.textContent.includes(window.awaited)) return
    window.tapTime = performance.now()
    window.awaited = undefined
  }
  addEventListener('click', look, true)
  new MutationObserver(look).observe(document, { subtree: true, childList: true })
  Object.defineProperty(MouseEvent.prototype, 'timeStamp', { get: () => window.tapTime })
}

/**
 * Runs in the page: turns off the app's timeouts, as answers can take longer on a busy machine. After `growOld`, they
 * all need an `AbortController`.
 */
function waitLonger() {
  AbortController.prototype.abort = () => {}
}

/** Runs in the page: records toasts, as they can be gone before a test on a busy machine looks for them. */
function keepToasts() {
  window.toasts = []
  addEventListener('pointerdown', () => (window.toasts = []), true)
  window.taps = Math.random()
  addEventListener('click', () => window.taps++, true)
  new MutationObserver(() => {
    const toast = document.querySelector<HTMLElement>('.van-toast')
    if (toast?.style.display !== 'none' && toast?.textContent) window.toasts.push(toast.textContent)
  }).observe(document, { subtree: true, childList: true, characterData: true, attributeFilter: ['style'] })
}

function isBehindSheet(element: Element) {
  const { x, y, width, height } = element.getBoundingClientRect()
  const sheet = document.elementFromPoint(x + width / 2, y + height / 2)?.closest('[role=dialog]')
  return !!sheet && !sheet.contains(element)
}

class Phone {
  /** Errors that the app reported. A test that provokes one removes it from here. */
  readonly errors: string[] = []

  constructor(readonly page: Page) {
    page.on('pageerror', error => this.errors.push(String(error)))
    page.on('console', message => message.type() === 'error' && this.errors.push(message.text()))
  }

  /** Restarts the app, at the address of a page or on its first page. */
  async open(address = '') {
    await this.page.goto('about:blank')
    await this.page.goto(`${appUrl}#/${address}`)
  }

  /** Taps the last element with this text or label. `card` is a text of the card or row that it has to be in. */
  async tap(text: string, card?: string) {
    const place = this.find(text, card)
    // If a sheet covers the element, wait until it closes, or shows another element with this text.
    await expect.poll(() => place.evaluate(isBehindSheet)).toBe(false)
    const taps = await this.page.evaluate(() => window.taps)
    await place.tap()
    // On a busy machine, a tap sometimes gets lost, or reaches the page only after seconds.
    const isNoticed = () =>
      this.page.waitForFunction(before => window.taps !== before, taps, { timeout: 10_000 })
    await isNoticed().catch(async () => {
      await place.tap()
      await isNoticed()
    })
  }

  /** Taps twice, the second time a little to the right: at once, or as soon as the text `shows` appears. */
  async doubleTap(text: string, shows = '') {
    const { page } = this
    const place = this.find(text)
    // Waits until a sheet that slides in has stopped.
    await place.tap({ trial: true })
    const { x = 0, y = 0, width = 0, height = 0 } = (await place.boundingBox()) ?? {}
    await page.evaluate(text => (window.awaited = text), shows)
    await this.tap(text)
    await this.sees(shows)
    await page.touchscreen.tap(x + width / 2 + 20, y + height / 2)
    await page.evaluate(() => (window.tapTime = Number.POSITIVE_INFINITY))
  }

  /** Swipes left over the element with this text, to show the next picture or the actions of a card. */
  async swipe(text: string) {
    const { page } = this
    const place = page.getByText(text).or(page.getByAltText(text)).filter({ visible: true }).last()
    // The page is inert while it saves.
    await page.waitForFunction(() => !document.body.inert)
    await place.scrollIntoViewIfNeeded()
    const { y = 0, height = 0 } = (await place.boundingBox()) ?? {}
    const devTools = await page.context().newCDPSession(page)
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...at: number[]) =>
      devTools.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: at.map(x => ({ x, y: y + height / 2 })),
      })
    await touch('touchStart', 330)
    for (const x of [310, 250, 170, 90]) await touch('touchMove', x)
    // Otherwise the browser keeps scrolling after the swipe, and the next tap would only stop that.
    await page.waitForTimeout(200)
    await touch('touchEnd')
    await devTools.detach()
  }

  /** Replaces the text of the field with this label. */
  async fill(label: string, text: string) {
    await this.page.getByLabel(label, { exact: true }).fill(text)
  }

  /** Uploads a document with this name. */
  async upload(name: string) {
    const chooser = this.page.waitForEvent('filechooser')
    await this.tap('上传文件')
    await this.tap('选择文件（PDF/Word）')
    await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
    await this.toast('上传成功')
  }

  /** Opens a picker and chooses these records. */
  async pick(button: string, ...records: string[]) {
    for (const text of [button, ...records]) await this.tap(text)
    await this.page.getByRole('button', { name: /^确定/ }).filter({ visible: true }).last().tap()
  }

  /** Chooses an entry of a dictionary or a record for each of these fields. */
  async choose(choices: Record<string, string>) {
    for (const [field, choice] of Object.entries(choices)) await this.pick(`请选择${field}`, choice)
  }

  /** Accepts the day that a date field suggests. The sheet below may also have a button called 确认. */
  async chooseDay(field: string) {
    await this.tap(`请选择${field}`)
    const wheels = this.page.locator('.van-picker').filter({ visible: true })
    await wheels.getByText('确认').tap()
    await wheels.waitFor({ state: 'hidden' })
  }

  /** Waits until the text shows, also as part of a longer one. */
  async sees(text: string) {
    await this.page.getByText(text).filter({ visible: true }).first().waitFor()
  }

  /** Waits until the text no longer shows. */
  async misses(text: string) {
    await this.page.getByText(text).filter({ visible: true }).first().waitFor({ state: 'hidden' })
  }

  /** Waits for a toast with this text since the last tap. */
  async toast(text: string) {
    await this.page.waitForFunction(part => window.toasts.some(toast => toast.includes(part)), text)
  }

  private find(text: string, card?: string) {
    const { page } = this
    const place = card
      ? page.locator('[data-card], tr, .van-swipe-cell', { hasText: card })
      : page.locator('body')
    // A closing sheet still shows its buttons for a moment.
    const stays = page.locator(':not([class*="-leave-active"] *)')
    return place
      .getByText(text, { exact: true })
      .or(place.getByLabel(text, { exact: true }))
      .or(place.getByAltText(text, { exact: true }))
      .and(stays)
      .filter({ visible: true })
      .last()
  }
}

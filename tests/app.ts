import { randomUUID } from 'node:crypto'
import { cp, mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type BrowserContext, chromium, type Page } from 'playwright-core'
import { preview } from 'vite'
import { afterAll, expect, inject, onTestFinished } from 'vitest'
import { businessServer } from '../server/plugin'
import { defaultPassword } from '../src/utils/settings'

/*
 * Flows in a real browser, as a person with a phone goes through them. All files share the browser; each file has a
 * business server of its own that starts with new data. Every step waits until it can be done.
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

/** What all phones of a file have stored. */
export const storedByAll: Record<string, string> = {}

/**
 * A phone on which the app starts for the first time. What it has stored can be given, and what comes before the app.
 * It is gone after the test.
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
    // While pages slide, the one that goes shows its texts, too.
    reducedMotion: 'reduce',
    storageState: { cookies: [], origins: [{ origin: new URL(appUrl).origin, localStorage }] },
  })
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

/** A phone on which the user has just signed in. It shows the home tab. */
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

/** The manager and the director, or whose turn it is, approve a record that they find in the list of its type. */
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
    /** Changes with each tap that the page has noticed. */
    taps: number
    /** When taps come, in the time of the page. */
    tapTime: number
    /** The second tap comes as soon as the page holds this text. On a busy machine a test would see that late. */
    awaited: string | undefined
  }
}

/** Nobody taps as fast as tests do: only the second tap of a double tap comes before the page would take another. */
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

/** Runs in the page: on a busy machine an answer can take longer than the app waits for it. */
function waitLonger() {
  AbortSignal.timeout = () => new AbortController().signal
}

/** Runs in the page: on a busy machine a short message can be gone before anybody has looked. */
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
  /** What the app reported to the console. A test that provokes an error takes it out of here. */
  readonly errors: string[] = []

  constructor(readonly page: Page) {
    page.on('pageerror', error => this.errors.push(String(error)))
    page.on('console', message => message.type() === 'error' && this.errors.push(message.text()))
  }

  /** Starts the app anew, at the address of a page or where a start leads to. */
  async open(address = '') {
    await this.page.goto('about:blank')
    await this.page.goto(`${appUrl}#/${address}`)
  }

  /** Taps what bears this text or this name. When several do, it is the last of them, or that in the named card. */
  async tap(text: string, card?: string) {
    const place = this.find(text, card)
    // What bears the text behind a sheet isn't meant: the sheet is about to show it, too.
    await expect.poll(() => place.evaluate(isBehindSheet)).toBe(false)
    const taps = await this.page.evaluate(() => window.taps)
    await place.tap()
    // On a busy machine the page misses a tap now and then, or notices it only after seconds.
    const isNoticed = () =>
      this.page.waitForFunction(before => window.taps !== before, taps, { timeout: 10_000 })
    await isNoticed().catch(async () => {
      await place.tap()
      await isNoticed()
    })
  }

  /** Taps twice, the second time at once or just when this shows, a little to the right, as fingers do. */
  async doubleTap(text: string, shows = '') {
    const { page } = this
    const { x = 0, y = 0, width = 0, height = 0 } = (await this.find(text).boundingBox()) ?? {}
    await page.evaluate(text => (window.awaited = text), shows)
    await this.tap(text)
    await this.sees(shows)
    await page.touchscreen.tap(x + width / 2 + 20, y + height / 2)
    await page.evaluate(() => (window.tapTime = Number.POSITIVE_INFINITY))
  }

  /** Swipes to the left over what bears the text: turns a picture over, or shows what can be done with a card. */
  async swipe(text: string) {
    const { page } = this
    const place = page.getByText(text).or(page.getByAltText(text)).filter({ visible: true }).last()
    // What is being saved holds the page.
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
    // Else the browser takes the swipe for a throw, which the next tap would only stop.
    await page.waitForTimeout(200)
    await touch('touchEnd')
    await devTools.detach()
  }

  /** Replaces what stands in the field with this label. */
  async fill(label: string, text: string) {
    await this.page.getByLabel(label, { exact: true }).fill(text)
  }

  /** Uploads a document by this name. */
  async upload(name: string) {
    const chooser = this.page.waitForEvent('filechooser')
    await this.tap('上传文件')
    await this.tap('选择文件（PDF/Word）')
    await (await chooser).setFiles({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') })
    await this.toast('上传成功')
  }

  /** Opens a picker and takes these of its records. */
  async pick(button: string, ...records: string[]) {
    for (const text of [button, ...records]) await this.tap(text)
    await this.page.getByRole('button', { name: /^确定/ }).filter({ visible: true }).last().tap()
  }

  /** Chooses an entry of a dictionary or a record for each of these fields. */
  async choose(choices: Record<string, string>) {
    for (const [field, choice] of Object.entries(choices)) await this.pick(`请选择${field}`, choice)
  }

  /** Takes the day on which a date field opens. The sheet below may have a button of the same name. */
  async chooseDay(field: string) {
    await this.tap(`请选择${field}`)
    const wheels = this.page.locator('.van-picker').filter({ visible: true })
    await wheels.getByText('确认').tap()
    await wheels.waitFor({ state: 'hidden' })
  }

  /** Waits until the text shows somewhere, be it part of a longer one. */
  async sees(text: string) {
    await this.page.getByText(text).filter({ visible: true }).first().waitFor()
  }

  /** Waits until the text shows nowhere. */
  async misses(text: string) {
    await this.page.getByText(text).filter({ visible: true }).first().waitFor({ state: 'hidden' })
  }

  /** Waits for a short message since the last tap. */
  async toast(text: string) {
    await this.page.waitForFunction(part => window.toasts.some(toast => toast.includes(part)), text)
  }

  private find(text: string, card?: string) {
    const { page } = this
    const place = card
      ? page.locator('[data-card], tr, .van-swipe-cell', { hasText: card })
      : page.locator('body')
    // A sheet that closes shows its buttons a little longer.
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

import type { Browser } from 'playwright-core'

export interface Start {
  /** Milliseconds from the start of the navigation until the first content shows, and until sign-in is usable. */
  firstPaint: number
  usable: number
  /** Milliseconds from the tap until the page shows. */
  nextPage: number
  /** Requests and bytes until the sign-in page was usable. */
  requests: number
  bytes: number
}

/** Opens the sign-in page with an empty cache, on a phone whose user has already seen the guide. */
export async function coldStart(browser: Browser, url: string): Promise<Start> {
  const context = await browser.newContext({
    viewport: { width: 375, height: 740 },
    deviceScaleFactor: 2,
    isMobile: true,
    hasTouch: true,
  })
  const page = await context.newPage()
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  await page.addInitScript(() => {
    localStorage.setItem('isFirstOpen', 'true')
    // Playwright listens to the console, so each line would cost 50 ms.
    console.log = () => {}
    /** Resolves with the time at which the element has been painted and the page can react to input. */
    const painted = (selector: string) =>
      new Promise<number>(done => {
        const look = () => {
          if (![...document.querySelectorAll(selector)].some(element => !element.closest('[inert]'))) return
          observer.disconnect()
          requestAnimationFrame(() => setTimeout(() => done(performance.now())))
        }
        const observer = new MutationObserver(look)
        observer.observe(document, { childList: true, subtree: true })
      })
    Object.assign(window, { painted, usable: painted('input[type=password]') })
  })
  await page.goto(url, { waitUntil: 'networkidle' })
  const start = await page.evaluate(async () => {
    const usable = await (window as unknown as { usable: Promise<number> }).usable
    const loaded = [
      ...performance.getEntriesByType('navigation'),
      ...performance.getEntriesByType('resource'),
    ] as PerformanceResourceTiming[]
    const needed = loaded.filter(file => file.startTime < usable)
    return {
      usable,
      firstPaint: performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Number.NaN,
      requests: needed.length,
      bytes: needed.reduce((sum, file) => sum + file.encodedBodySize, 0),
    }
  })
  const link = page.getByText('用户注册')
  let nextPage = Number.NaN
  if (await link.count()) {
    const shown = page.evaluate(async () => {
      const tapped = new Promise<number>(done =>
        addEventListener('click', event => done(event.timeStamp), { once: true, capture: true }),
      )
      const { painted } = window as unknown as { painted(selector: string): Promise<number> }
      return (await painted('[placeholder="请输入公司名称"]')) - (await tapped)
    })
    await link.tap()
    nextPage = await shown
  }
  await context.close()
  return { ...start, nextPage }
}

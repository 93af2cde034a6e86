import type { Browser, Route } from 'playwright-core'

const signedIn = { isFirstOpen: true, token: 'x', userInfo: {}, menu: [], buttonAuth: [] }

/** A business server that knows one list of this length, and shows it whole. */
function answer(length: number) {
  const record = (id: number) => ({
    id,
    title: `付款申请 ${id}`,
    approve_status: 99,
    pay_money: '1500.50',
    paid_money: '0.00',
    payer_unit_name: '鼎石混凝土有限公司',
    firm_name: '建设集团有限公司',
    creator_name: '李晓峰',
    createtime: '2026-12-30 09:30:00',
  })
  const list = Array.from({ length }, (_, place) => record(length - place))
  return (route: Route) => {
    const path = new URL(route.request().url()).pathname
    const data = path.endsWith('/list') ? { list, total: length } : path.includes('/look/') ? record(1) : {}
    return route.fulfill({ json: { code: 200, msg: '', data } })
  }
}

/** Milliseconds to open a record from the middle of a loaded list and to come back to it. */
export async function listReturn(browser: Browser, url: string, length: number) {
  const context = await browser.newContext({
    viewport: { width: 375, height: 740 },
    isMobile: true,
    hasTouch: true,
  })
  const page = await context.newPage()
  await page.route(/\/(admin|system|finance|basics)\//, answer(length))
  await page.addInitScript(stored => {
    for (const [name, value] of Object.entries(stored)) localStorage.setItem(name, JSON.stringify(value))
  }, signedIn)
  await page.goto(`${url}#/workFinance/pages/everydayPay/index`, { waitUntil: 'networkidle' })
  const devTools = await context.newCDPSession(page)
  await devTools.send('Emulation.setCPUThrottlingRate', { rate: 4 })

  const time = await page.evaluate(async () => {
    const cards = () => [...document.querySelectorAll<HTMLElement>('[data-card]')]
    /** Settles when the page shows this many cards, or none, and is free to react. */
    const painted = async (isThere: () => boolean) => {
      while (!isThere()) await new Promise(requestAnimationFrame)
      await new Promise(done => requestAnimationFrame(() => setTimeout(done)))
    }
    const visit = async () => {
      const page = document.querySelector('main')
      page?.scrollTo(0, page.scrollHeight / 2)
      await painted(() => true)
      await painted(() => true)
      const middle = cards().find(card => card.getBoundingClientRect().top > innerHeight / 3)
      const start = performance.now()
      middle?.click()
      await painted(() => !cards().length && document.body.textContent?.includes('日常付款详情'))
      history.back()
      await painted(() => cards().length > 0)
      return performance.now() - start
    }
    await visit()
    return visit()
  })
  await context.close()
  return time
}

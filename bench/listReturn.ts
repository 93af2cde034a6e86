import type { Browser } from 'playwright-core'
import { openSignedIn } from './signedIn'

/** Milliseconds to open a record from the middle of a loaded list and to come back to it. */
export async function listReturn(browser: Browser, url: string, length: number) {
  const page = await openSignedIn(browser, `${url}#/workFinance/pages/everydayPay/index`, length)
  const time = await page.evaluate(async () => {
    const cards = () => [...document.querySelectorAll<HTMLElement>(':not([data-leaving]) > main [data-card]')]
    /** Resolves when the condition holds, and the page has been painted and can react to input. */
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
  await page.context().close()
  return time
}

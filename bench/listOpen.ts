import type { Browser } from 'playwright-core'
import { openSignedIn } from './signedIn'

/** Milliseconds from the tap on a tile of the workbench until the first cards of its list show. */
export async function listOpen(browser: Browser, url: string) {
  const page = await openSignedIn(browser, `${url}#/pages/tabbar/workbench`)
  const shown = page.evaluate(async () => {
    const tapped = new Promise<number>(done =>
      addEventListener('click', event => done(event.timeStamp), { once: true, capture: true }),
    )
    // Checking in every frame would slow down the page while it slides in.
    await new Promise<void>(done => {
      const observer = new MutationObserver(() => {
        if (!document.querySelector('[data-card]')) return
        observer.disconnect()
        done()
      })
      observer.observe(document, { childList: true, subtree: true })
    })
    await new Promise(done => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - (await tapped)
  })
  await page.getByText('日常付款').tap()
  const time = await shown
  await page.context().close()
  return time
}

import { vi } from 'vitest'
import { type Component, createApp, nextTick } from 'vue'
import { trialContext } from '@/platform/context.trial'
import { type PageContext, pageKey, type Query } from '@/platform/pages'

/** Reports every element as visible, so that lists load and draw all their rows. */
class Observer {
  constructor(private readonly tell: (entries: object[]) => void) {}
  observe(target: Element) {
    this.tell([{ target, isIntersecting: true, boundingClientRect: new DOMRect(0, 0, 375, 0) }])
  }
  unobserve() {}
  disconnect() {}
}

/**
 * Opens a page for a test. `serve` acts as the server: it returns the `data` of an answer, or throws an error answer or
 * just its `msg`.
 */
export function openTrial(
  view: Component,
  props: Record<string, unknown>,
  // biome-ignore lint/suspicious/noExplicitAny: what the page sends
  serve: (path: string, body: any) => unknown,
  query: Query = {},
  route = '',
) {
  vi.stubGlobal('IntersectionObserver', Observer)
  vi.stubGlobal('fetch', async (url: string, { body }: { body: string | null }) => ({
    async text() {
      try {
        const data = serve(new URL(url).pathname, body && JSON.parse(body))
        return JSON.stringify({ code: 200, msg: '', data })
      } catch (refusal) {
        return JSON.stringify({
          code: 400,
          ...(typeof refusal === 'string' ? { msg: refusal } : Object(refusal)),
        })
      }
    },
  }))
  const context = {
    answer: vi.fn(),
    reply: vi.fn(),
    close: vi.fn(async () => {}),
    onBack: vi.fn<PageContext['onBack']>(),
  }
  const app = createApp(view, props).provide(pageKey, trialContext({ route, query, ...context }))
  app.mount(document.body.appendChild(document.createElement('div')))

  /** Waits for an element whose label is `text`, or whose content starts with it, and taps it. */
  async function tap(text: string) {
    const find = () =>
      [...document.querySelectorAll<HTMLElement>('label, button, [data-card], .van-field')].find(
        element =>
          element.getAttribute('aria-label') === text || element.textContent?.trim().startsWith(text),
      )
    const place = await vi.waitFor(() => {
      const found = find()
      if (!found) throw new Error(`No element is labelled "${text}"`)
      return found
    })
    place.click()
    await nextTick()
  }
  function close() {
    app.unmount()
    document.body.innerHTML = ''
    vi.unstubAllGlobals()
  }
  return { context, tap, close, texts: (selector: string) => textsOf(selector) }
}

const textsOf = (selector: string) =>
  [...document.querySelectorAll(selector)].map(element => element.textContent?.trim())

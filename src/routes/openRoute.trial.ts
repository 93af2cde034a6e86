import { createPinia, setActivePinia } from 'pinia'
import { expect, vi } from 'vitest'
import { createApp } from 'vue'
import { tellError } from '@/api/tellError'
import { trialContext } from '@/platform/context.trial'
import { pageKey, type Query } from '@/platform/pages'
import { useUserStore } from '@/store/user'
import { findPage } from './index'

/**
 * Opens a page in a test, as the given user, and waits until it has loaded. `serve` returns the text of an answer.
 * Returns a function that closes the page, or undefined if the route has no page.
 */
export async function openRoute(
  route: string,
  query: Query,
  user: number,
  serve: (path: string, options: RequestInit) => string | Promise<string>,
) {
  const view = await findPage(route, query)
  if (!view) return undefined
  setActivePinia(createPinia())
  useUserStore().userInfo = { id: user, username: '李晓峰' } as never
  let open = 0
  vi.stubGlobal('fetch', async (url: string, options: RequestInit) => ({
    async text() {
      open++
      try {
        return await serve(new URL(url).pathname, options)
      } finally {
        open--
      }
    },
  }))
  const app = createApp(view).provide(pageKey, trialContext({ route, query }))
  app.config.errorHandler = tellError
  app.mount(document.body.appendChild(document.createElement('div')))
  const settled = async () => {
    for (let looks = 0; looks < 4; looks++) {
      await vi.dynamicImportSettled()
      expect(open || document.body.inert, `${route} still loads`).toBeFalsy()
    }
  }
  await vi.waitFor(settled, { interval: 1 })
  return () => {
    app.unmount()
    document.body.innerHTML = ''
    vi.unstubAllGlobals()
  }
}

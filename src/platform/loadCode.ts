const addresses: Record<string, string> = {}
const addressOf = (file: string) => addresses[file] ?? file
/**
 * The built app calls this in place of `import(file)`. Chromium up to version 155 remembers each failed request for
 * code until the app reloads. Such failures come at once, and this then tries another address.
 */
const importCode = (file: string): Promise<unknown> => {
  const address = addressOf(file)
  const start = performance.now()
  return import(/* @vite-ignore */ address).catch(error => {
    if (performance.now() > start + 1000) throw error
    if (address === addressOf(file)) addresses[file] = `${file}?${Date.now()}`
    return import(/* @vite-ignore */ addressOf(file))
  })
}
Object.assign(window, { importCode })

/** After a failed preload, WebKit can't load that file until it is fetched again, successfully or not. */
window.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
      fetch(target.href).catch(() => {})
  },
  true,
)

/** Whether the app's server answers within `patience` milliseconds. */
export const isServed = (patience: number) =>
  fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(patience) })
    .then(async answer => answer.ok && Boolean(await answer.text()))
    .catch(() => false)

/**
 * A bad connection can lose a request without an error. The browser would wait for it forever, and send no second one
 * for the same file. So after 20 s this cancels all open requests, unless something is being saved. If the server is
 * slow to answer, the code may still be on its way and gets a minute.
 */
function inTime<T>(code: Promise<T>) {
  let isLoading = true
  let looks = 0
  const looking = setInterval(async () => {
    const isLost = ++looks > 2 || (await isServed(1000))
    if (isLost && isLoading && !document.body.inert) window.stop()
  }, 20_000)
  return code.finally(() => {
    isLoading = false
    clearInterval(looking)
  })
}

/** Loads code, with a second try in case the network was only gone for a moment. */
export const loadCode = <T>(load: () => Promise<T>) => inTime(load()).catch(() => inTime(load()))

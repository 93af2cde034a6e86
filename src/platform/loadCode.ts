/** WebKit remembers that code didn't come which was asked for in advance, until it is fetched once more, even in vain. */
window.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
      fetch(target.href).catch(() => {})
  },
  true,
)

/** Whether the app can be fetched anew, and within a time: on a slow line all comes late, and nothing is lost. */
export const isServed = (patience: number) =>
  fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(patience) })
    .then(async answer => answer.ok && Boolean(await answer.text()))
    .catch(() => false)

/**
 * A line may swallow a request without a word. The browser would wait for that for ever, and take no second request for
 * the same code. So it is told to drop all that it waits for, unless something is being saved: after 20 s if the line is
 * quick, else after a minute, as the code may still be on its way.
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

/** Loads code, and tries twice: the network may have been gone for a moment only. */
export const loadCode = <T>(load: () => Promise<T>) => inTime(load()).catch(() => inTime(load()))

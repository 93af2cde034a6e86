/** WebKit remembers that code didn't come which was asked for in advance, until it is fetched once more, even in vain. */
window.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
      fetch(target.href).catch(() => {})
  },
  true,
)

/**
 * A line may swallow a request without a word. The browser would wait for that for ever, and take no second request for
 * the same code. So it is told to drop all that it waits for, unless something is being saved.
 */
function inTime<T>(code: Promise<T>) {
  const patience = setTimeout(() => document.body.inert || window.stop(), 20_000)
  return code.finally(() => clearTimeout(patience))
}

/** Loads code, and tries twice: the network may have been gone for a moment only. */
export const loadCode = <T>(load: () => Promise<T>) => inTime(load()).catch(() => inTime(load()))

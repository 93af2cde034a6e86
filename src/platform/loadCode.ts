/** WebKit remembers that code didn't come which was asked for in advance, until it is fetched once more, even in vain. */
window.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
      fetch(target.href).catch(() => {})
  },
  true,
)

type Load<T> = () => Promise<T>
const stuck = new WeakSet<Load<unknown>>()

/**
 * Loads code, and tries twice: the network may have been gone for a moment only. A line may also swallow a request without
 * a word. Nobody waits for that for ever, but the browser does, and takes no second request for the same code. So it has to
 * drop all that it waits for before that is asked for again, though not what is being saved.
 */
export async function loadCode<T>(load: Load<T>) {
  if (stuck.has(load) && !document.body.inert) {
    window.stop()
    stuck.delete(load)
  }
  let timer = 0
  const late = new Promise<never>((_, fail) => {
    timer = window.setTimeout(() => {
      stuck.add(load)
      fail(new DOMException('No code in time', 'TimeoutError'))
    }, 30_000)
  })
  return Promise.race([load().catch(load), late]).finally(() => clearTimeout(timer))
}

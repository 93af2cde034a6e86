import { confirm } from './messages'
import { topPage } from './pages'

/*
 * Code that doesn't arrive although the server answers won't arrive later either: a new build has taken its place, or
 * the browser remembers that it failed once. Then the app has to start anew at the page that shows.
 */

const isServed = () =>
  fetch(location.pathname, { cache: 'no-store', signal: AbortSignal.timeout(10_000) }).then(
    answer => answer.ok,
    () => false,
  )

/** WebKit remembers that code didn't come which was asked for in advance, until it is fetched once more, even in vain. */
window.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
      fetch(target.href).catch(() => {})
  },
  true,
)

/** Nobody waits for code for ever, though a line may swallow a request without a word. */
export const inTime = <T>(code: Promise<T>) =>
  Promise.race([
    code,
    new Promise<never>((_, fail) => setTimeout(() => fail(new Error('No code within 30 s')), 30_000)),
  ])

export async function restartIfServed() {
  if (await isServed()) location.reload()
}

/** The same where the user may have entered something: he decides. False when the server doesn't answer. */
export async function offerRestart() {
  const page = topPage.value
  if (!(await isServed())) return false
  if (
    page === topPage.value &&
    (await confirm('需要重新加载页面才能继续，未保存的内容会丢失。现在重新加载吗？'))
  )
    location.reload()
  return true
}

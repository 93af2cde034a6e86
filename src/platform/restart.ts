import { confirm } from './messages'
import { topPage } from './pages'

/*
 * Code that doesn't arrive although the server answers won't arrive later either: a new build has taken its place, or
 * the browser remembers that it failed once. Then the app has to start anew at the page that shows.
 */

const isServed = () =>
  fetch(location.pathname, { cache: 'no-store' }).then(
    answer => answer.ok,
    () => false,
  )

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

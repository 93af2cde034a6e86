import { isServed } from './loadCode'
import { confirm } from './messages'
import { topPage } from './pages'

/*
 * Code that fails to load although the server answers won't load later either: a new build has replaced it, or the
 * browser remembers the failure. Only reloading the app helps. It opens at the same page again.
 */

/** Reloads the app if the server answers, else returns false. Asks first, unless the page holds no input to lose. */
export async function restart(holdsNothing = false) {
  const page = topPage.value
  if (!(await isServed(10_000))) return false
  if (
    page === topPage.value &&
    (holdsNothing || (await confirm('需要重新加载页面才能继续，未保存的内容会丢失。现在重新加载吗？')))
  )
    location.reload()
  return true
}

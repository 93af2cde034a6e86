import { isServed } from './loadCode'
import { confirm } from './messages'
import { topPage } from './pages'

/*
 * Code that doesn't arrive although the server answers won't arrive later either: a new build has taken its place, or
 * the browser remembers that it failed once. Then the app has to start anew at the page that shows.
 */

/** Starts anew if that helps, and says whether it does. Where the user may have entered something he decides. */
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

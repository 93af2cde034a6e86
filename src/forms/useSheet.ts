import { type Component, shallowReactive } from 'vue'
import { loadCode } from '@/platform/loadCode'
import { toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import { restart } from '@/platform/restart'

export type LoadSheet = () => Promise<{ default: Component }>

/**
 * Counts what the user types, and their taps on controls and overlays, on any page: a sheet that is still loading then
 * stays closed. Impatient taps next to a control don't count.
 */
let latest = 0
const controls =
  'button, input, textarea, .van-overlay, [role=tab], [role=radio], [role=checkbox], [role=switch]'
window.addEventListener('input', () => latest++, true)
window.addEventListener(
  'click',
  ({ target }) => {
    if ((target as Element).closest(controls)) latest++
  },
  true,
)

/**
 * A sheet over the page, with the props `about`. Its code is loaded when the browser is idle, or when the sheet first
 * opens.
 */
export function useSheet<About extends object>(load: LoadSheet) {
  // Safari lacks this function. Don't replace it there: on a bad line, lost requests for sheets could hold up all
  // others, even a save.
  window.requestIdleCallback?.(() => load().catch(() => {}))

  const sheet = shallowReactive({
    /** Undefined until the sheet is first opened. */
    View: undefined as Component | undefined,
    shown: false,
    about: undefined as About | undefined,
    /** How often it has been opened: the `key` of a sheet that starts over each time. */
    opening: 0,
    /** `about` may be a promise. If that gives nothing, the sheet stays closed. */
    async open(about?: About | Promise<About | undefined>) {
      // The caller may have fetched data first. If the user has tapped twice meanwhile, the second call must not reset
      // the sheet, in which they may already be typing.
      if (sheet.shown) return
      const mine = ++latest
      const page = topPage.value
      const isWanted = () => mine === latest && page === topPage.value
      try {
        const found = await about
        sheet.View ??= (await loadCode(load)).default
        if (!isWanted() || (about && !found)) return
        sheet.about = found
        sheet.opening++
        sheet.shown = true
      } catch (error) {
        console.error(error)
        if (isWanted() && !(await restart())) toast('打开失败，请检查网络')
      }
    },
  })
  return sheet
}

import { type Component, shallowReactive } from 'vue'
import { loadCode } from '@/platform/loadCode'
import { toast } from '@/platform/messages'
import { topPage } from '@/platform/pages'
import { restart } from '@/platform/restart'

export type LoadSheet = () => Promise<{ default: Component }>

/** Counts the taps that open a sheet, on whatever page. */
let latest = 0

/**
 * A sheet over the page, perhaps about something. It is fetched when the page has nothing else to do, or when it is
 * first opened.
 */
export function useSheet<About extends object>(load: LoadSheet) {
  window.requestIdleCallback?.(() => load().catch(() => {}))

  const sheet = shallowReactive({
    /** There once it has been opened. */
    View: undefined as Component | undefined,
    shown: false,
    about: undefined as About | undefined,
    /** The `key` of a sheet that starts anew each time it opens. */
    opening: 0,
    /** What it is about may still have to be read. When that gives nothing, the sheet stays closed. */
    async open(about?: About | Promise<About | undefined>) {
      // Whoever taps twice while something is fetched has begun to write by the second answer.
      if (sheet.shown) return
      const mine = ++latest
      const page = topPage.value
      const before = document.activeElement
      const hasGoneOn = () =>
        document.activeElement !== before && document.activeElement?.matches('input, textarea, .ql-editor')
      const isWanted = () => mine === latest && page === topPage.value && !hasGoneOn()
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

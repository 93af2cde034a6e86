import { type Component, shallowReactive } from 'vue'
import { toast } from '@/platform/messages'
import { offerRestart } from '@/platform/restart'

export type LoadSheet = () => Promise<{ default: Component }>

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
    async open(about?: About) {
      // Whoever taps twice while something is fetched has begun to write by the second answer.
      if (sheet.shown) return
      try {
        // The network may have been gone for a moment only.
        sheet.View ??= (await load().catch(load)).default
        sheet.about = about
        sheet.opening++
        sheet.shown = true
      } catch (error) {
        console.error(error)
        if (!(await offerRestart())) toast('打开失败，请检查网络')
      }
    },
  })
  return sheet
}

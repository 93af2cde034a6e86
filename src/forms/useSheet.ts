import { type Component, ref, shallowRef } from 'vue'
import { toast } from '@/platform/messages'
import { offerRestart } from '@/platform/restart'

export type LoadSheet = () => Promise<{ default: Component }>

/** A sheet over the page. It is fetched when the page has nothing else to do, or when it is first opened. */
export function useSheet(load: LoadSheet) {
  window.requestIdleCallback?.(() => load().catch(() => {}))
  const sheet = shallowRef<Component>()
  const shown = ref(false)

  async function open() {
    try {
      // The network may have been gone for a moment only.
      sheet.value ??= (await load().catch(load)).default
      shown.value = true
    } catch (error) {
      console.error(error)
      if (!(await offerRestart())) toast('打开失败，请检查网络')
    }
  }

  return { sheet, shown, open }
}

import { type Component, ref, shallowRef } from 'vue'
import { toast } from '@/platform/messages'

/** A sheet over the page that is fetched when it is first opened. */
export function useSheet(load: () => Promise<{ default: Component }>) {
  const sheet = shallowRef<Component>()
  const shown = ref(false)

  async function open() {
    try {
      sheet.value ??= (await load()).default
      shown.value = true
    } catch (error) {
      console.error(error)
      toast('打开失败，请检查网络')
    }
  }

  return { sheet, shown, open }
}

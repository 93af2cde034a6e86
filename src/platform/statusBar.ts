import { ref } from 'vue'
import { platformName } from './device'

function safeAreaTop() {
  const probe = document.createElement('div')
  probe.style.height = 'env(safe-area-inset-top)'
  document.body.append(probe)
  const { height } = probe.getBoundingClientRect()
  probe.remove()
  return height
}

const statusBarHeightRef = ref(safeAreaTop() + 8)

if (platformName === 'android')
  void import('@capacitor/status-bar').then(async ({ StatusBar }) => {
    statusBarHeightRef.value = (await StatusBar.getInfo()).height
  })

/** The pixels that a page with a header of its own leaves free above it. */
export const useStatusBarHeight = () => ({ statusBarHeightRef })

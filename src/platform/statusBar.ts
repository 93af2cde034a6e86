import { ref } from 'vue'

function safeAreaTop() {
  const probe = document.createElement('div')
  probe.style.height = 'env(safe-area-inset-top)'
  document.body.append(probe)
  const { height } = probe.getBoundingClientRect()
  probe.remove()
  return height
}

const statusBarHeightRef = ref(safeAreaTop() + 8)
// A phone that is turned has its bar elsewhere.
window.addEventListener('resize', () => {
  statusBarHeightRef.value = safeAreaTop() + 8
})

/** The pixels that a page with a header of its own leaves free above it. */
export const useStatusBarHeight = () => ({ statusBarHeightRef })

import { ref } from 'vue'

/** As high as the phone's status bar. The height is known late, and changes when the phone is turned. */
const bar = document.createElement('div')
bar.style.cssText = 'position: fixed; height: env(safe-area-inset-top)'
document.body.append(bar)

const free = () => bar.getBoundingClientRect().height + 8
const statusBarHeightRef = ref(free())
new ResizeObserver(() => {
  statusBarHeightRef.value = free()
}).observe(bar)

/** The space in pixels that a page with its own header leaves free above it. */
export const useStatusBarHeight = () => ({ statusBarHeightRef })

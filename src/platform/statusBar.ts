import { ref } from 'vue'

/** As high as the bar that the phone shows over the app. It gets its height late, and another when the phone turns. */
const bar = document.createElement('div')
bar.style.cssText = 'position: fixed; height: env(safe-area-inset-top)'
document.body.append(bar)

const free = () => bar.getBoundingClientRect().height + 8
const statusBarHeightRef = ref(free())
new ResizeObserver(() => {
  statusBarHeightRef.value = free()
}).observe(bar)

/** The pixels that a page with a header of its own leaves free above it. */
export const useStatusBarHeight = () => ({ statusBarHeightRef })

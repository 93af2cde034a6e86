/** Workarounds for iPhones. */

if (CSS.supports('-webkit-touch-callout', 'none')) {
  // iPhones zoom into fields with small text, and never out again. In Safari, the user can still zoom with two fingers.
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]')
  if (viewport) viewport.content += ', maximum-scale=1'

  // iPhones send no `contextmenu` event for a long press, so this sends one.
  let start: Touch | undefined
  let timer = 0
  let isTaken = false
  const stop = () => clearTimeout(timer)
  const listen = (type: string, hear: (event: TouchEvent) => void, passive = true) =>
    window.addEventListener(type, event => hear(event as TouchEvent), { passive })

  listen('touchstart', ({ touches, target }) => {
    stop()
    start = touches[0]
    isTaken = false
    if (touches.length > 1) return
    const menu = new MouseEvent('contextmenu', { bubbles: true, cancelable: true })
    timer = window.setTimeout(() => {
      isTaken = !target?.dispatchEvent(menu)
    }, 500)
  })
  listen('touchmove', ({ touches: [at] }) => {
    if (at && start && Math.hypot(at.clientX - start.clientX, at.clientY - start.clientY) > 10) stop()
  })
  listen('touchcancel', stop)
  listen(
    'touchend',
    event => {
      stop()
      // If the page has used the long press, lifting the finger is not a tap.
      if (isTaken) event.preventDefault()
    },
    false,
  )
}

export {}

/** What iPhones do otherwise than all other phones. */

if (CSS.supports('-webkit-touch-callout', 'none')) {
  // They zoom into a field whose text is small, and never out again. Two fingers still can.
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]')
  if (viewport) viewport.content += ', maximum-scale=1'

  // They raise no event when a finger rests.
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
      // The finger that lets go doesn't tap.
      if (isTaken) event.preventDefault()
    },
    false,
  )
}

export {}

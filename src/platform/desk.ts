import { hasMouse, isComposed } from './device'
import { findCover, uncover } from './pages'

/*
 * What a keyboard and a mouse need beside the touches that the app is made for.
 *
 * Sheets, panels and dialogs follow the element that dims the page. The keyboard goes into them when they open, stays
 * there, and returns to where it was.
 */
const dims = '.van-overlay, [data-cover]'
const contentOf = (cover?: Element) =>
  cover?.matches(dims) ? (cover.nextElementSibling as HTMLElement | null) : undefined
const hasFocus = (content: Element) => content.contains(document.activeElement)
const before = new WeakMap<Element, HTMLElement>()

function enter() {
  const content = contentOf(findCover())
  if (content && !hasFocus(content)) content.focus({ preventScroll: true })
}
window.addEventListener('animationstart', ({ target }) => {
  if (!(target instanceof Element && target.matches(dims))) return
  if (target === findCover()) return enter()
  const content = contentOf(target)
  if (!content) return
  if (hasFocus(content) || document.activeElement === document.body)
    before.get(content)?.focus({ preventScroll: true })
  before.delete(content)
})
window.addEventListener('focusin', ({ relatedTarget: last }) => {
  const content = contentOf(findCover())
  if (!content) return
  if (!hasFocus(content)) return enter()
  // A text field would bring the keyboard of a phone up again.
  const isButton = last instanceof HTMLElement && !last.matches('input, textarea')
  if (isButton && !content.contains(last) && !before.has(content)) before.set(content, last)
})
window.addEventListener(
  'keydown',
  event => {
    if (event.key === 'Escape' && !isComposed(event) && uncover()) event.stopPropagation()
    // Behind the last button the browser would leave the page.
    if (event.key === 'Tab') setTimeout(enter)
  },
  true,
)

// This code comes after the first page, on which something may be open already.
enter()

/** What only bears the role of a button is pressed by no key. */
window.addEventListener('keydown', event => {
  const { key, target } = event
  if (!/^( |Enter)$/.test(key) || !(target as Element).matches('[role="button"]:not(button)')) return
  event.preventDefault()
  ;(target as HTMLElement).click()
})

/** Tabs are one stop of the keyboard. Its arrows lead from one to the next. */
window.addEventListener('keydown', ({ key, target }) => {
  const tab = (target as Element).closest('[role="tab"]')
  const next =
    key === 'ArrowLeft' ? tab?.previousElementSibling : key === 'ArrowRight' && tab?.nextElementSibling
  if (!(next instanceof HTMLElement && next.matches('[role="tab"]'))) return
  next.click()
  next.focus()
})

/** Photos and wheels are turned by touches. A mouse that drags one makes them, too. */
if (hasMouse) {
  let turned: Element | undefined
  let isDragged = false
  const touch = (type: string, touches: MouseEvent[]) =>
    turned?.dispatchEvent(Object.assign(new Event(type, { bubbles: true, cancelable: true }), { touches }))

  window.addEventListener('mousedown', event => {
    const target = event.target as Element
    turned = target.closest('.van-image-preview__swipe, .van-picker-column') ? target : undefined
    isDragged = false
    if (turned) event.preventDefault()
    touch('touchstart', [event])
  })
  window.addEventListener('mousemove', event => {
    isDragged ||= Boolean(turned && (event.movementX || event.movementY))
    touch('touchmove', [event])
  })
  window.addEventListener('mouseup', () => {
    touch('touchend', [])
    turned = undefined
  })
  // What a drag lets go of isn't chosen.
  window.addEventListener('click', event => isDragged && event.detail && event.stopPropagation(), true)

  let rolled = 0
  window.addEventListener('wheel', ({ target, deltaY }) => {
    const chosen = (target as Element).closest('.van-picker-column')?.querySelector('[class*="selected"]')
    if (!chosen) return
    rolled += deltaY
    if (Math.abs(rolled) < 50) return
    const next = rolled > 0 ? chosen.nextElementSibling : chosen.previousElementSibling
    rolled = 0
    if (next instanceof HTMLElement) next.click()
  })
}

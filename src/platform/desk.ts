import { hasMouse, isComposed } from './device'
import { findCover, uncover } from './pages'

/*
 * Keyboard and mouse support for an app made for touch.
 *
 * A sheet, panel or dialog is the next sibling of the overlay that dims the page. The focus moves into it when it
 * opens, stays there, and returns to where it was when it closes.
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
  // Never return the focus to a text field: phones would show their keyboard again.
  const isButton = last instanceof HTMLElement && !last.matches('input, textarea')
  if (isButton && !content.contains(last) && !before.has(content)) before.set(content, last)
})
window.addEventListener(
  'keydown',
  event => {
    if (event.key === 'Escape' && !isComposed(event) && uncover()) event.stopPropagation()
    // After the last button, the browser would move the focus out of the page.
    if (event.key === 'Tab') setTimeout(enter)
  },
  true,
)

// This file loads after the first page, where a sheet or dialog may already be open.
enter()

/** Space and Enter press elements with role="button". Browsers do that only for real buttons. */
window.addEventListener('keydown', event => {
  const { key, target } = event
  if (!/^( |Enter)$/.test(key) || !(target as Element).matches('[role="button"]:not(button)')) return
  event.preventDefault()
  ;(target as HTMLElement).click()
})

/** The Tab key stops only at the active tab. The arrow keys switch to the others. */
window.addEventListener('keydown', ({ key, target }) => {
  const tab = (target as Element).closest('[role="tab"]')
  const next =
    key === 'ArrowLeft' ? tab?.previousElementSibling : key === 'ArrowRight' && tab?.nextElementSibling
  if (!(next instanceof HTMLElement && next.matches('[role="tab"]'))) return
  next.click()
  next.focus()
})

/** The image preview and picker columns only listen to touches, so dragging them with a mouse sends touch events. */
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
  // Releasing the mouse after a drag is not a click.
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

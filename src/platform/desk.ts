import { hasMouse, isComposed } from './device'
import { findCover, uncover } from './pages'

/*
 * Support for keyboards, mice and screen readers in an app made for touch.
 *
 * A sheet, panel or dialog is the next sibling of the overlay that dims the page. The focus moves into it when it
 * opens, stays there, and returns to where it was when it closes.
 */
const dims = '.van-overlay, [data-cover]'
const contentOf = (cover?: Element) =>
  cover?.matches(dims) ? (cover.nextElementSibling as HTMLElement | null) : undefined
const hasFocus = (content: Element) => content.contains(document.activeElement)
const before = new WeakMap<Element, HTMLElement>()

/** Vant doesn't connect sheets and dialogs with these texts. Screen readers say them when the focus moves in. */
const titles =
  'h2, .van-picker__title, .van-calendar__header-title, .van-dialog__header, .van-dialog__content'
function enter() {
  const content = contentOf(findCover())
  if (!content) return
  const name = [...content.querySelectorAll(titles)].map(title => title.textContent).join(' ')
  if (name) content.ariaLabel = name
  if (!hasFocus(content)) content.focus({ preventScroll: true })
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

/** Space and Enter press elements with these roles. Browsers do that only for real buttons. */
const roles =
  '[role="button"], [role="tab"], [role="radio"], [role="checkbox"], [role="switch"], [role="menuitemradio"]'
window.addEventListener('keydown', event => {
  const { key, repeat } = event
  const target = event.target as HTMLElement
  if (!/^( |Enter)$/.test(key) || !target.matches(`button, ${roles}`)) return
  const isButton = target.matches('button')
  // A key that is held down presses only once: the user hasn't seen yet what that has opened.
  if (repeat || !isButton) event.preventDefault()
  if (!repeat && !isButton) target.click()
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

/** The Tab key stops only once at each wheel of a date or region, at the chosen entry. The up and down keys turn it. */
const wheelOf = (target: EventTarget | null) =>
  target instanceof Element ? target.closest('.van-picker-column') : null
const chosenIn = (wheel: Element | null) => wheel?.querySelector('[class*="selected"]')
function turn(wheel: Element | null, isDown: boolean) {
  const next = isDown ? chosenIn(wheel)?.nextElementSibling : chosenIn(wheel)?.previousElementSibling
  if (next instanceof HTMLElement) next.click()
  return next
}
const focusOn = (entry?: Element | null) =>
  entry instanceof HTMLElement && entry.focus({ preventScroll: true })
window.addEventListener('focusin', ({ target, relatedTarget }) => {
  const wheel = wheelOf(target)
  if (wheel !== wheelOf(relatedTarget)) focusOn(chosenIn(wheel))
})
window.addEventListener('keydown', ({ key, shiftKey, target }) => {
  const wheel = wheelOf(target)
  const entries = wheel?.firstElementChild
  // The browser moves the focus on from here, past the entries in between.
  if (key === 'Tab') focusOn(shiftKey ? entries?.firstElementChild : entries?.lastElementChild)
  if (/^Arrow(Up|Down)$/.test(key)) focusOn(turn(wheel, key === 'ArrowDown'))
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
    const wheel = wheelOf(target)
    if (wheel) rolled += deltaY
    if (Math.abs(rolled) < 50) return
    turn(wheel, rolled > 0)
    rolled = 0
  })
}

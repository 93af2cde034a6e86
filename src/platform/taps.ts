import { whenDrawn } from './idle'

/*
 * The second tap of a double tap does nothing: it isn't meant for what the first one has opened, closed or moved.
 * Clicks by key or screen reader have no position. They are only ignored on pages and sheets that are disappearing.
 */

/** Controls that people do tap fast. Here the second tap counts, too. */
const fast =
  'input:not([type=checkbox], [type=file]), textarea, [contenteditable=true], .van-picker__columns, .van-calendar__header, .van-calendar__body, .van-image-preview, [data-fast]'
/** Sheets and dialogs that are closing. They take no more taps. */
const leaving = '[class*="-leave-active"]:not(.van-overlay, [data-cover], .van-toast)'
const findAt = ({ target }: Event, selector: string) =>
  target instanceof Element ? target.closest(selector) : null

/** When each element appeared, or a page stopped sliding. This can be long after the tap that caused it. */
const arrivals = new WeakMap<EventTarget, number>()
export function noteArrival(parts: readonly EventTarget[], time = performance.now()) {
  for (const part of parts) arrivals.set(part, time)
}
new MutationObserver(changes => {
  const shown = changes.flatMap(({ target, addedNodes, oldValue }) =>
    oldValue?.includes('display: none') ? target : [...addedNodes],
  )
  // Until they are painted, the elements count as new.
  noteArrival(shown, Number.POSITIVE_INFINITY)
  whenDrawn(() => noteArrival(shown))
}).observe(document, { subtree: true, childList: true, attributeFilter: ['style'], attributeOldValue: true })

/**
 * When and where the finger came down, and whether that was on a closing sheet. `mousedown` comes when the finger is
 * lifted, on a busy phone much later, and its position is moved to the nearest control.
 */
let down = { time: 0, x: 0, y: 0, isLost: false }
window.addEventListener(
  'pointerdown',
  tap => {
    const { timeStamp: time, clientX: x, clientY: y } = tap
    down = { time, x, y, isLost: Boolean(findAt(tap, leaving)) }
  },
  true,
)
const isNew = (tap: Event) => tap.composedPath().some(part => (arrivals.get(part) ?? 0) > down.time - 400)

/** The last tap that counted. Until `until`, another one at the same place is the second tap of a double tap. */
let last = { x: 0, y: 0, until: 0, control: null as Element | null }
let isSecond = false

function weigh(tap: MouseEvent) {
  const { type, detail, timeStamp } = tap
  const { x, y } = down
  const isLost = findAt(tap, `${leaving}, [data-leaving]`) || (detail && down.isLost)
  if (!detail && !isLost) return
  const control = findAt(tap, fast)
  // Decided at `mousedown`, for the whole tap. It doesn't matter if a navbar is new: it is at the same place on all
  // pages, and people quickly go back through several of them.
  if (type === 'mousedown')
    isSecond =
      (timeStamp < last.until || (isNew(tap) && !findAt(tap, '.navbar'))) &&
      Math.hypot(x - last.x, y - last.y) < 25 &&
      !(control && control === last.control)
  if (isLost || isSecond) {
    tap.stopImmediatePropagation()
    // An ignored tap must not show or hide the keyboard. Text outside of fields can still be selected.
    if (type === 'click' || control || document.activeElement?.matches(fast)) tap.preventDefault()
  } else if (type === 'click') {
    const mine = { x, y, until: Number.POSITIVE_INFINITY, control }
    last = mine
    whenDrawn(() => {
      mine.until = performance.now() + 400
    })
  }
}
for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, weigh, true)

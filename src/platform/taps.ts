import { whenDrawn } from './idle'

/*
 * A tap counts once: the second tap of a double tap is never meant for what the first one has brought up, closed or
 * moved, and does nothing. Keys and screen readers tap at no place, and count on all that stays.
 */

/** Where people do tap fast: texts, wheels, the days and months of a calendar, photos, and what says `data-fast` of itself. */
const fast =
  'input:not([type=checkbox], [type=file]), textarea, [contenteditable=true], .van-picker__columns, .van-calendar__header, .van-calendar__body, .van-image-preview, [data-fast]'
/** What slides or fades away has done its work. */
const leaving = '[class*="-leave-active"]:not(.van-overlay, [data-cover], .van-toast)'
const findAt = ({ target }: Event, selector: string) =>
  target instanceof Element ? target.closest(selector) : null

/** When parts of the page began to show, or whole pages lay still. What a tap has asked for can come long after it. */
const arrivals = new WeakMap<EventTarget, number>()
export function noteArrival(parts: readonly EventTarget[], time = performance.now()) {
  for (const part of parts) arrivals.set(part, time)
}
new MutationObserver(changes => {
  const shown = changes.flatMap(({ target, addedNodes, oldValue }) =>
    oldValue?.includes('display: none') ? target : [...addedNodes],
  )
  noteArrival(shown, Number.POSITIVE_INFINITY)
  whenDrawn(() => noteArrival(shown))
}).observe(document, { subtree: true, childList: true, attributeFilter: ['style'], attributeOldValue: true })

/**
 * When and where the finger came down, and whether on a sheet that was sliding away. `mousedown` comes when it is lifted,
 * on a busy phone much later, and names a place on the nearest control.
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

/** The last tap that counted, and until when another one at its place is its double. */
let last = { x: 0, y: 0, until: 0, control: null as Element | null }
let isSecond = false

function weigh(tap: MouseEvent) {
  const { type, detail, timeStamp } = tap
  const { x, y } = down
  const isLost = findAt(tap, `${leaving}, [data-leaving]`) || (detail && down.isLost)
  if (!detail && !isLost) return
  const control = findAt(tap, fast)
  // What the finger has begun decides for all of the tap. Every page has its bar at the same place, and people go back
  // quickly through several.
  if (type === 'mousedown')
    isSecond =
      (timeStamp < last.until || (isNew(tap) && !findAt(tap, '.navbar'))) &&
      Math.hypot(x - last.x, y - last.y) < 25 &&
      !(control && control === last.control)
  if (isLost || isSecond) {
    tap.stopImmediatePropagation()
    // It neither brings up the keyboard nor takes it away. Texts that are only read can still be selected.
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

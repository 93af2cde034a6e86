/*
 * A tap counts once: the second tap of a double tap is never meant for what the first one has brought up, closed or
 * moved, and does nothing. Keys and screen readers tap at no place, and always count.
 */

/** Where people do tap fast: texts, wheels, the days and months of a calendar, and what says `data-fast` of itself. */
const fast =
  'input:not([type=checkbox], [type=file]), textarea, [contenteditable=true], .van-picker__columns, .van-calendar__header, .van-calendar__body, [data-fast]'
const fastAt = ({ target }: Event) => (target instanceof Element ? target.closest(fast) : null)

/** The last tap that counted, and until when another one at its place is its double. */
let last = { x: 0, y: 0, until: 0, control: null as Element | null }
let isSecond = false

function weigh(tap: MouseEvent) {
  const { type, detail, clientX: x, clientY: y, timeStamp } = tap
  if (!detail) return
  const control = fastAt(tap)
  // What the finger has begun decides for all of the tap.
  if (type === 'mousedown')
    isSecond =
      timeStamp < last.until &&
      Math.hypot(x - last.x, y - last.y) < 25 &&
      !(control && control === last.control)
  if (isSecond) {
    tap.stopImmediatePropagation()
    // It neither brings up the keyboard nor takes it away. Texts that are only read can still be selected.
    if (type === 'click' || control || document.activeElement?.matches(fast)) tap.preventDefault()
  } else if (type === 'click') {
    // A slow phone draws late what the tap has done, and only then passes on the next one.
    const mine = { x, y, until: Number.POSITIVE_INFINITY, control }
    last = mine
    requestAnimationFrame(() =>
      setTimeout(() => {
        mine.until = performance.now() + 400
      }),
    )
  }
}
for (const type of ['mousedown', 'click'] as const) window.addEventListener(type, weigh, true)

export {}

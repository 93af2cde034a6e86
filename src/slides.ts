import { computed, shallowRef, watch } from 'vue'
import { livingPages, type Page, topPage } from './platform/pages'
import { noteArrival } from './platform/taps'

/*
 * A new page slides in from the right over the previous one, and out again when it closes. The page that appears can be
 * used at once, the other one ignores taps. Tabs and replaced pages change without an animation.
 */

/** 1 when a page has opened on top of the others, -1 when pages have closed, else 0. */
let direction = 0
const still = matchMedia('(prefers-reduced-motion: reduce)')
const isMoved = (next: Page, last: Page) =>
  !still.matches && (!next.route.startsWith('pages/login/') || last.opener === next)
/** The page that was closed last, while it slides out. */
const closing = shallowRef<Page[]>([])
watch(
  topPage,
  (next, last) => {
    direction = next && last && isMoved(next, last) ? Math.sign(next.place - last.place) : 0
    closing.value = last && direction < 0 ? [last] : []
  },
  { flush: 'sync' },
)
export const drawnPages = computed(() => [...new Set([...livingPages.value, ...closing.value])])

function slide(page: Element, from: string, to: string, done: () => void) {
  const duration = 250
  const move = page.animate({ transform: [from, to] }, { duration, easing: 'cubic-bezier(0.2, 0.8, 0.3, 1)' })
  move.onfinish = () => {
    // On a busy phone `onfinish` comes late, so calculate when the slide ended.
    noteArrival([page], Number(move.startTime) + duration)
    done()
  }
}
const right = 'translateX(100%)'
const beneath = 'translateX(-25%)'

/**
 * Marks a page that is leaving, so that `taps.ts` ignores taps on it. `inert` would make the browser restyle the whole
 * page just when the next one needs the processor.
 */
const leaving = 'data-leaving'

export const slides = {
  onEnter(page: Element, done: () => void) {
    page.removeAttribute(leaving)
    if (direction) slide(page, direction > 0 ? right : beneath, 'none', done)
    else done()
  },
  onLeave(page: Element, done: () => void) {
    page.setAttribute(leaving, '')
    if (!direction) return done()
    slide(page, 'none', direction > 0 ? beneath : right, () => {
      done()
      closing.value = []
    })
  },
}

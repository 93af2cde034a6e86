import type { Ref } from 'vue'

const cardsOf = (scroller: HTMLElement) => scroller.querySelectorAll<HTMLElement>('[data-card]')

/**
 * Keeps the scroll position of a page while it is out of the document. Cards off the screen are not laid out and
 * forget their height, so the position is that of the first card in sight, not a number of pixels.
 */
export function keepPlace(scroller: Readonly<Ref<HTMLElement | undefined>>) {
  let top = 0
  let card: HTMLElement | undefined
  let offset = 0

  function remember() {
    const page = scroller.value
    if (!page) return
    top = page.scrollTop
    card = undefined
    if (!top) return
    const edge = page.getBoundingClientRect().top
    const cards = cardsOf(page)
    let from = 0
    let to = cards.length
    while (from < to) {
      const middle = (from + to) >> 1
      if ((cards[middle] as HTMLElement).getBoundingClientRect().bottom > edge) to = middle
      else from = middle + 1
    }
    card = cards[from]
    offset = card ? card.getBoundingClientRect().top - edge : 0
  }

  function restore() {
    const page = scroller.value
    if (!page || !top) return
    page.scrollTop = top
    if (!card?.isConnected) return
    page.scrollTop += card.getBoundingClientRect().top - page.getBoundingClientRect().top - offset
  }

  return { remember, restore }
}

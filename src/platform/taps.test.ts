import { expect, test, vi } from 'vitest'

vi.useFakeTimers()
await import('./taps')

function touch(place: Element, events: string[], clientX = 200) {
  for (const type of events)
    place.dispatchEvent(new MouseEvent(type, { bubbles: true, detail: 1, clientX, clientY: 700 }))
}
function tap(place: Element, clientX = 200, movedTo = clientX) {
  touch(place, ['pointerdown'], clientX)
  touch(place, ['mousedown', 'click'], movedTo)
}

test('a closing sheet takes no more taps, and passes none to the page below', async () => {
  document.body.innerHTML = '<button>提交审批</button><div><button>确认</button></div>'
  const [submit, add] = document.querySelectorAll('button')
  const sheet = add?.parentElement
  const counted = vi.fn(() => sheet?.classList.add('van-popup-slide-bottom-leave-active'))
  for (const button of [submit, add]) button?.addEventListener('click', counted)
  await vi.advanceTimersByTimeAsync(1000)
  tap(add as Element)
  tap(add as Element, 230)
  // The sheet disappears before the finger is lifted.
  touch(add as Element, ['pointerdown'], 230)
  sheet?.remove()
  touch(submit as Element, ['mousedown', 'click'], 230)
  expect(counted).toHaveBeenCalledOnce()
  tap(submit as Element, 230)
  expect(counted).toHaveBeenCalledTimes(2)
})

test.each([
  [350, 0],
  [450, 1],
])('a second tap %i ms after a sheet has appeared there counts %i times', async (delay, times) => {
  document.body.innerHTML = '<button>审批</button>'
  await vi.advanceTimersByTimeAsync(1000)
  tap(document.body.children[0] as Element)
  // The code of the sheet is still loading.
  await vi.advanceTimersByTimeAsync(700)
  document.body.insertAdjacentHTML('beforeend', '<div class="van-popup"><button>确认同意</button></div>')
  const [sheet] = document.getElementsByClassName('van-popup')
  const decide = vi.fn()
  sheet?.addEventListener('click', decide)
  // The sheet slides in for 300 ms.
  setTimeout(() => sheet?.dispatchEvent(new Event('transitionend', { bubbles: true })), 300)
  await vi.advanceTimersByTimeAsync(delay)
  // The browser moves the tap to the nearest control.
  tap(sheet?.firstElementChild as Element, 200, 240)
  expect(decide).toHaveBeenCalledTimes(times)
})

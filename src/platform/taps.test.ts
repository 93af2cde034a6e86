import { expect, test, vi } from 'vitest'

vi.useFakeTimers()
await import('./taps')

function tap(place: Element, clientX = 200) {
  for (const type of ['pointerdown', 'mousedown', 'click'])
    place.dispatchEvent(new MouseEvent(type, { bubbles: true, detail: 1, clientX, clientY: 700 }))
}

test('what slides away takes no more taps, also beside the last one', async () => {
  document.body.innerHTML = '<div><button>确认</button></div>'
  const [sheet] = document.body.children
  const [button] = document.getElementsByTagName('button')
  await vi.advanceTimersByTimeAsync(1000)
  const add = vi.fn(() => sheet?.classList.add('van-popup-slide-bottom-leave-active'))
  button?.addEventListener('click', add)
  tap(button as Element)
  tap(button as Element, 230)
  expect(add).toHaveBeenCalledOnce()
})

test.each([
  [350, 0],
  [450, 1],
])('a second tap %i ms after a sheet shows at its place counts %i times', async (delay, times) => {
  document.body.innerHTML = '<button>审批</button>'
  await vi.advanceTimersByTimeAsync(1000)
  tap(document.body.children[0] as Element)
  // Its code is on its way.
  await vi.advanceTimersByTimeAsync(700)
  document.body.insertAdjacentHTML('beforeend', '<div class="van-popup"><button>确认同意</button></div>')
  const [sheet] = document.getElementsByClassName('van-popup')
  const decide = vi.fn()
  sheet?.addEventListener('click', decide)
  // It slides for a while.
  setTimeout(() => sheet?.dispatchEvent(new Event('transitionend', { bubbles: true })), 300)
  await vi.advanceTimersByTimeAsync(delay)
  tap(sheet?.firstElementChild as Element)
  expect(decide).toHaveBeenCalledTimes(times)
})

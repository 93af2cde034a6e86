import { expect, test, vi } from 'vitest'

test('a finger that rests on an iPhone asks for the menu, and taps nothing when it lets go', async () => {
  vi.useFakeTimers()
  vi.spyOn(CSS, 'supports').mockReturnValue(true)
  document.head.innerHTML = '<meta name="viewport" content="initial-scale=1">'
  await import('./iphone')
  expect(document.querySelector('meta')?.content).toBe('initial-scale=1, maximum-scale=1')

  const menu = vi.fn((event: Event) => event.preventDefault())
  document.body.addEventListener('contextmenu', menu)
  /** Whether the tap is left to the page. */
  const touch = (type: string, clientX: number) =>
    document.body.dispatchEvent(
      Object.assign(new Event(type, { bubbles: true, cancelable: true }), {
        touches: [{ clientX, clientY: 0 }],
      }),
    )
  const press = (time: number, to: number) => {
    touch('touchstart', 100)
    touch('touchmove', to)
    vi.advanceTimersByTime(time)
    return touch('touchend', to)
  }
  expect([press(200, 100), press(600, 130)]).toEqual([true, true])
  expect(menu).not.toHaveBeenCalled()
  expect(press(600, 103)).toBe(false)
  expect(menu).toHaveBeenCalledOnce()
})

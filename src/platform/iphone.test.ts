import { expect, test, vi } from 'vitest'

test('a long press on an iPhone sends `contextmenu`, and is no tap if the page uses it', async () => {
  vi.useFakeTimers()
  vi.spyOn(CSS, 'supports').mockReturnValue(true)
  document.head.innerHTML = '<meta name="viewport" content="initial-scale=1">'
  await import('./iphone')
  expect(document.querySelector('meta')?.content).toBe('initial-scale=1, maximum-scale=1')

  const menu = vi.fn((event: Event) => event.preventDefault())
  document.body.addEventListener('contextmenu', menu)
  /** False if the app prevents the tap. */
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

import { expect, test, vi } from 'vitest'
import { asRoute, openPage, topPage, uncover } from './pages'

/** A browser takes a moment to go back. */
const travel = history.go.bind(history)
vi.spyOn(history, 'go').mockImplementation(pages => void setTimeout(travel, 20, pages))
const pause = (time: number) => new Promise(done => setTimeout(done, time))
function cover(zIndex: string, className = 'van-overlay') {
  const sheet = document.body.appendChild(document.createElement('div'))
  sheet.className = className
  sheet.style.zIndex = zIndex
  sheet.addEventListener('click', () => sheet.remove())
  return sheet
}

test.each([5, 50])('a step back %i ms after the one that closed a sheet closes nothing else', async gap => {
  for (const route of ['list', 'form']) openPage(asRoute(route))
  const [below, above] = [cover('1'), cover('2')]
  async function backTwice() {
    travel(-1)
    await pause(gap)
    travel(-1)
    await pause(500)
  }
  await backTwice()
  expect([above.isConnected, below.isConnected, topPage.value?.route]).toEqual([false, true, 'form'])
  await backTwice()
  expect([below.isConnected, topPage.value?.route, window.location.hash]).toEqual([false, 'form', '#/form'])
})

test('two quick presses of the back key answer the dialog, and leave the veil beneath it', () => {
  const [veil, dialog] = [cover('1', 'van-toast--loading'), cover('2')]
  uncover()
  uncover()
  expect([veil.isConnected, dialog.isConnected]).toEqual([true, false])
})

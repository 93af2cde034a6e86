import { expect, test, vi } from 'vitest'
import { notice, showLoading } from './messages'
import { asRoute, makeContext, openPage, type Page, topPage } from './pages'

/** Browsers take a moment to go back. */
const travel = history.go.bind(history)
vi.spyOn(history, 'go').mockImplementation(pages => void setTimeout(travel, 10, pages))
const pause = () => new Promise(done => setTimeout(done, 100))
/** Loaded in advance: on a busy machine this takes longer than a test waits. */
await import('./messageControls')
const dialog = () => document.querySelector<HTMLElement>('.van-dialog:not([style*="display: none"])')

test('a notice stays until the user has answered it, even if the app closes the page below', async () => {
  for (const route of ['list', 'record', 'form']) openPage(asRoute(route))
  const answers = [notice('操作可能已经成功'), notice('登录已失效')]
  await vi.waitFor(() => expect(dialog()?.textContent).toContain('操作可能已经成功'))
  void makeContext(topPage.value as Page).context.close()
  await pause()
  expect(topPage.value?.route).toBe('record')
  expect(dialog()?.textContent).toContain('操作可能已经成功')

  // Going back closes only the first notice. The app undoes the browser's step.
  history.go(-1)
  await pause()
  expect(topPage.value?.route).toBe('record')
  expect(dialog()?.textContent).toContain('登录已失效')
  dialog()?.querySelector<HTMLElement>('.van-dialog__confirm')?.click()
  expect(await Promise.all(answers)).toEqual([false, true])
})

test('going back closes the loading indicator, but not the page', async () => {
  // Steps back are undone for 400 ms after the last one.
  await new Promise(done => setTimeout(done, 400))
  openPage(asRoute('form'))
  const veil = () =>
    document.querySelector('.van-toast--loading:not([class*="leave"], [style*="display: none"])')
  const hide = showLoading()
  await vi.waitFor(() => expect(veil()).toBeTruthy())
  history.go(-1)
  await pause()
  expect([veil(), topPage.value?.route, hide()]).toEqual([null, 'form', true])
})

import { beforeEach, expect, test, vi } from 'vitest'
import {
  asRoute,
  goBack,
  livingPages,
  makeContext,
  openPage,
  type Page,
  redirectTo,
  relaunch,
  stack,
  switchTab,
  topPage,
  uncover,
} from './pages'
import { storage } from './storage'

const home = 'pages/tabbar/home'
const mine = 'pages/tabbar/mine'

/** Browsers take a moment to go back. */
const { history } = window
const travel = history.go.bind(history)
vi.spyOn(history, 'go').mockImplementation(pages => void setTimeout(travel, 10, pages))
const back = () => history.go(-1)
const forward = () => history.go(1)
const pause = (time: number) => new Promise(done => setTimeout(done, time))
/** Waits until the browser has followed, and steps back are no longer undone. */
const settled = async () => {
  await pause(150)
  seen += 400
}
let seen = 0
const now = performance.now.bind(performance)
vi.spyOn(performance, 'now').mockImplementation(() => now() + seen)

const open = (...routes: string[]) => {
  for (const route of routes) openPage(asRoute(route))
}
const shownPage = () => makeContext(topPage.value as Page).context
const shown = () => stack.map(page => page.address).join(' ')
function cover(zIndex = '', className = 'van-overlay') {
  const sheet = document.body.appendChild(document.createElement('div'))
  sheet.className = className
  sheet.style.zIndex = zIndex
  sheet.addEventListener('click', () => sheet.remove())
  return sheet
}

beforeEach(async () => {
  storage.set('token', 'signed in')
  relaunch(home)
  await settled()
})

test.each<[string, () => unknown, string]>([
  ['a page opens over itself', () => open('a?id=1', 'a?id=2'), `${home} a?id=1 a?id=2`],
  ['several pages close at once', () => [open('a', 'b', 'c'), shownPage().close(2)], `${home} a`],
  ['more pages close than are open', () => [open('a'), shownPage().close(5)], home],
  ['a page opens while another one closes', () => [open('a', 'b'), goBack(), open('c')], `${home} a c`],
  ['back is tapped twice', () => [open('a', 'b'), goBack(), goBack()], `${home} a`],
  ['a page is replaced by another one', () => [open('a', 'b'), redirectTo(asRoute('c'))], `${home} a c`],
  ['a tab is chosen with several pages open', () => [open('a', 'b', 'c'), switchTab(mine)], mine],
  ['a tab is opened like a page', () => open('a', `/${mine}`), mine],
  [
    'the app starts over with several pages open',
    () => [open('a', 'b'), relaunch('pages/login/index')],
    'pages/login/index',
  ],
  ['the app starts over while a page closes', () => [open('a', 'b'), goBack(), relaunch(asRoute('c'))], 'c'],
  [
    'a query comes in the route and as an object',
    () => openPage(asRoute('/a?x=1'), { y: '甲 &', z: null, n: 0 }),
    `${home} a?x=1&y=%E7%94%B2+%26&n=0`,
  ],
])('%s', async (_, act, expected) => {
  act()
  await settled()
  expect(shown()).toBe(expected)
  expect(window.location.hash).toBe(`#/${topPage.value?.address}`)
})

test('the browser goes back and forward through the pages', async () => {
  open('a', 'b')
  const [, a, b] = stack
  back()
  await settled()
  expect(topPage.value).toBe(a)
  expect(livingPages.value).not.toContain(b)
  forward()
  await settled()
  expect(shown()).toBe(`${home} a b`)
  shownPage().close(2)
  await settled()
  expect(shown()).toBe(home)
})

test('"forward" reopens a picker only for the page that waits for its answer', async () => {
  const heard = vi.fn()
  open('list')
  open('form')
  openPage(asRoute('picker'), {}, { 'choose-project': heard })
  back()
  await settled()
  forward()
  await settled()
  makeContext(topPage.value as Page).context.answer('choose-project', [{ id: 1 }])
  expect(heard).toHaveBeenCalledOnce()

  goBack()
  await settled()
  goBack()
  await settled()
  forward()
  await settled()
  forward()
  await settled()
  await vi.waitFor(() => expect(`${shown()} ${window.location.hash}`).toBe(`${home} list form #/form`))
})

test('a page that stays open when the user goes back keeps its place in the history', async () => {
  open('form')
  const stays = vi.fn(() => true)
  shownPage().onBack(stays)
  for (const step of [back, goBack]) {
    step()
    await settled()
  }
  open('picker')
  history.go(-2)
  await settled()
  expect(`${shown()} ${window.location.hash}`).toBe(`${home} form #/form`)
  goBack()
  const question = cover()
  await pause(150)
  uncover()
  expect(question.isConnected).toBe(true)
  question.remove()
  await settled()
  stays.mockReturnValue(false)
  back()
  await settled()
  expect(shown()).toBe(home)
})

test('a closed sheet does not catch a step back', async () => {
  open('a')
  const sheet = cover()
  sheet.style.display = 'none'
  back()
  await settled()
  expect(shown()).toBe(home)
  sheet.remove()
})

test.each([0, 50, 300])(
  'a step back %i ms after the one that closed a sheet closes nothing else',
  async gap => {
    open('list', 'form')
    const [below, above] = [cover('1'), cover('2')]
    async function backTwice() {
      back()
      await pause(gap)
      back()
      await settled()
    }
    await backTwice()
    expect([above.isConnected, below.isConnected, shown()]).toEqual([false, true, `${home} list form`])
    await backTwice()
    expect([below.isConnected, shown()]).toEqual([false, `${home} list form`])
    open('picker')
    goBack()
    await settled()
    expect(`${shown()} ${window.location.hash}`).toBe(`${home} list form #/form`)
  },
)

test('going forward closes neither a sheet nor its page', async () => {
  open('form', 'picker')
  back()
  await settled()
  const sheet = cover()
  forward()
  await settled()
  expect([sheet.isConnected, shown(), window.location.hash]).toEqual([true, `${home} form`, '#/form'])
  sheet.remove()
})

test('a second step back right after the first closes no other page', async () => {
  open('form', 'picker')
  back()
  await pause(100)
  back()
  await settled()
  expect(`${shown()} ${window.location.hash}`).toBe(`${home} form #/form`)
  back()
  await settled()
  expect(shown()).toBe(home)
})

test('the app can close a page right after a step back', async () => {
  open('list', 'form')
  const sheet = cover()
  back()
  await vi.waitFor(() => expect(sheet.isConnected).toBe(false))
  void shownPage().close()
  await settled()
  expect(`${shown()} ${window.location.hash}`).toBe(`${home} list #/list`)
})

test('two quick presses of the back key close a dialog, but not the loading indicator below it', () => {
  const [veil, dialog] = [cover('1', 'van-toast--loading'), cover('2')]
  uncover()
  uncover()
  expect([veil.isConnected, dialog.isConnected]).toEqual([true, false])
  veil.remove()
})

test('tabs stay as they were left until the app starts over', async () => {
  const first = topPage.value
  switchTab(mine)
  open('a')
  switchTab(home)
  await settled()
  expect(topPage.value).toBe(first)
  relaunch(home)
  expect(topPage.value).not.toBe(first)
  expect(livingPages.value).toEqual([topPage.value])
})

test('a page closes only itself, even if it replies several times', async () => {
  const heard: string[] = []
  open('form')
  openPage(asRoute('picker'), {}, { 'choose-editor': html => heard.push(html) })
  const picker = shownPage()
  picker.reply('choose-editor', 'a')
  picker.reply('choose-editor', 'b')
  await settled()
  picker.reply('choose-editor', 'c')
  await settled()
  expect([shown(), heard]).toEqual([`${home} form`, ['a']])

  openPage(asRoute('picker'), {}, { 'choose-editor': html => heard.push(html) })
  const left = shownPage()
  goBack()
  await settled()
  left.reply('choose-editor', 'd')
  open('other')
  expect(left.close()).toBe(false)
  await settled()
  expect([shown(), heard]).toEqual([`${home} form other`, ['a']])
})

test('an answer is sent once, to the call that opened the page', async () => {
  const heard: string[] = []
  const opened = (opener: string) => {
    openPage(asRoute('picker'), {}, { 'choose-editor': html => heard.push(`${opener} ${html}`) })
    return shownPage()
  }
  const [one, two] = [opened('one'), opened('two')]
  two.answer('choose-editor', 'a')
  two.answer('choose-editor', 'b')
  one.answer('choose-editor', 'c')
  one.answer('update-form')
  expect(heard).toEqual(['two a', 'one c'])

  const three = opened('three')
  relaunch(home)
  await settled()
  three.answer('choose-editor', 'd')
  expect(heard).toHaveLength(2)
})

test('a browser that refuses to go back does not hold up the app', async () => {
  open('a', 'b')
  vi.mocked(history.go).mockImplementationOnce(() => {})
  goBack()
  open('c')
  expect(shown()).toBe(`${home} a c`)
  await vi.waitFor(() => expect(window.location.hash).toBe('#/c'))
  goBack()
  await vi.waitFor(() => expect(window.location.hash).toBe('#/a'))
})

import {
  computed,
  type InjectionKey,
  inject,
  onActivated,
  onDeactivated,
  type Ref,
  ref,
  shallowReactive,
  shallowRef,
  watch,
} from 'vue'
import { createWebHashHistory } from 'vue-router'
import type { Route } from '@/utils/pageTable'
import { isTab } from '@/utils/routes'
import { whenDrawn } from './idle'
import type { Answers } from './pageAnswers'
import { getToken } from './storage'

/*
 * The open pages are a stack, which the browser's history follows: the back key, the browser's back button and goBack()
 * do the same. A page is found by its place in the stack, not by its route, so that a detail page can open over itself.
 */

export type Query = Readonly<Record<string, string>>
/** Query values as callers write them. Undefined and null are left out of the address. */
export type QueryInput = Readonly<Record<string, string | number | boolean | null | undefined>>
export type Hears = { readonly [Name in keyof Answers]?: (answer: Answers[Name]) => void }

export interface Page {
  readonly key: number
  readonly route: string
  readonly query: Query
  readonly address: string
  readonly hears: Hears
  readonly opener: Page | undefined
  place: number
  /** Called when the user goes back. If it returns true, the page stays open. */
  stays?: () => boolean
}

const history = createWebHashHistory()
let keys = 0

/** The open pages. The last one is shown. */
export const stack = shallowReactive<Page[]>([])
/** The pages of the tab bar that were opened so far. They stay alive while another tab is shown. */
const tabs = shallowReactive<Page[]>([])
export const topPage = computed(() => stack.at(-1))
export const livingPages = computed(() => [...tabs, ...stack.filter(page => !isTab(page.route))])

/** The last page opened at each place in the browser's history, for "forward". */
const latest = new Map<number, Page>()

/** The browser's current place in its history. It lags behind the stack for a moment. */
const place = () => Number(history.state.position ?? 0)
/** The place in the history that belongs to the top page. */
const topPlace = () => topPage.value?.place ?? place()
export const homeRoute = (): Route => (getToken() ? 'pages/tabbar/home' : 'pages/login/index')

/** Casts an address from the server's menu or the browser to a route. If there is no such page, the user is told so. */
export const asRoute = (address: string) => address as Route

function makePage(place: number, address: string, hears: Hears = {}, opener?: Page): Page {
  const [route = '', search = ''] = address.split(/\?(.*)/s)
  const living = tabs.find(page => page.route === route)
  if (living) return Object.assign(living, { place })
  const query = Object.fromEntries(new URLSearchParams(search))
  const page = { key: ++keys, route, query, address, hears, opener, place }
  latest.set(place, page)
  if (isTab(route)) tabs.push(page)
  return page
}

function addressOf(route: string, query: QueryInput = {}) {
  const [path = '', written = ''] = route.replace(/^\//, '').split(/\?(.*)/s)
  const search = new URLSearchParams(written)
  for (const [name, value] of Object.entries(query))
    if (value !== undefined && value !== null) search.set(name, String(value))
  return String(search) ? `${path}?${search}` : path
}

/** Going back is asynchronous: further navigation waits until the browser has finished. */
let lastStep = Promise.resolve()
let waiting = 0
function inTurn(step: () => void | Promise<void>) {
  const result = waiting++ ? lastStep.then(step) : step()
  if (result) lastStep = result.finally(() => waiting--)
  else waiting--
}

/**
 * Moves the browser to a place in its history, even if the user goes back or forward meanwhile. Gives up after 5 tries:
 * after too many steps, browsers ignore all others for some seconds.
 */
async function travel(target: number) {
  for (let tries = 0; tries < 5 && place() !== target; tries++) {
    await new Promise<void>(done => {
      window.addEventListener('popstate', () => done(), { once: true })
      setTimeout(done, 1000)
      history.go(target - place())
    })
    // A step of the user may still be under way. Without a pause, the next try could overshoot.
    if (place() !== target) await new Promise(done => setTimeout(done, 50))
  }
}

/**
 * Opens a page on top of the others, or switches to it if it is a tab. `hears` handles the answers of the new page,
 * each once at most. Does nothing while something is being saved.
 */
export function openPage(route: Route, query: QueryInput = {}, hears: Hears = {}) {
  if (document.body.inert) return
  const address = addressOf(route, query)
  if (isTab(address.split('?')[0] ?? '')) return startWith(address)
  stack.push(makePage(topPlace() + 1, address, hears, topPage.value))
  inTurn(() => history.push(`/${address}`))
}

/** Replaces the top page. */
export function redirectTo(route: Route, query: QueryInput = {}) {
  const address = addressOf(route, query)
  stack.splice(-1, 1, makePage(topPlace(), address))
  inTurn(() => history.replace(`/${address}`))
}

/** Closes all pages and tabs and opens this page. */
export function relaunch(route: Route, query: QueryInput = {}) {
  tabs.length = 0
  startWith(addressOf(route, query))
}

/** Shows a tab as the user left it, and closes all pages except tabs. */
export function switchTab(route: Route) {
  startWith(addressOf(route))
}

function startWith(address: string) {
  // The user may have gone back past the first page.
  const first = Math.min(place(), stack[0]?.place ?? place())
  stack.splice(0, stack.length, makePage(first, address))
  inTurn(() => travel(first).then(() => history.replace(`/${address}`)))
}

/** Closes the top pages. If none would be left, the home page opens. */
function leave(pages: number) {
  if (stack.length <= pages) return startWith(homeRoute())
  stack.splice(-pages)
  const top = topPlace()
  inTurn(() => travel(top))
}

/**
 * Until this time, steps back with the back key or in the browser are undone: the user can't have seen yet what the
 * last one did. Taps on the page's own "back" are filtered in `taps.ts`.
 */
let unseenUntil = 0
/** A tap proves that the user has seen the page. */
window.addEventListener('click', () => (unseenUntil = 0), true)
function undoSteps(isLate = false) {
  const top = topPlace()
  inTurn(async () => {
    await new Promise<void>(whenDrawn)
    // Steps back that closed a sheet or were ignored have still moved the browser: return to the top page.
    await travel(top)
    // An undone step doesn't extend this time, so a user who keeps going back gets through.
    if (!isLate) unseenUntil = performance.now() + 400
  })
}

/** For taps on "back" and for the back key. To close a page from code, use `close` of usePage(). */
export function goBack() {
  if (waiting) return
  if (!topPage.value?.stays?.()) leave(1)
  undoSteps()
}

/** The topmost panel, sheet, dialog or loading indicator over the page; the whole body while something is saved. */
export function findCover() {
  if (document.body.inert) return document.body
  const shown =
    ':is(.van-overlay, [data-cover], .van-toast--loading):not([class*="fade-leave"], [style*="display: none"])'
  const covers = [...document.querySelectorAll<HTMLElement>(shown)]
  return covers.sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex)).at(-1)
}

/**
 * Handles a step back: closes the topmost cover, or undoes the step if it came too soon after the last one. False if
 * the page itself should close.
 */
export function uncover() {
  const isLate = waiting > 0 || performance.now() < unseenUntil
  if (!isLate) {
    const cover = findCover()
    if (!cover) return false
    cover.click()
  }
  undoSteps(isLate)
  return true
}

/** "Forward" reopens a page, unless the page that waits for its answers has closed. */
function openAgain(address: string) {
  const { address: before, opener, hears = {} } = latest.get(place()) ?? {}
  const isHeard = opener === topPage.value || !Object.keys(hears).length
  if (place() === topPlace() + 1 && before === address && isHeard)
    stack.push(makePage(place(), address, hears, topPage.value))
  else inTurn(() => travel(topPlace()))
}

/** Follows the user's steps in the browser. Events of the app's own navigation (`waiting`) are ignored. */
history.listen((to, from, { delta }) => {
  if (waiting) return
  // Going forward neither closes a sheet nor opens a page below it.
  if (delta > 0 && findCover()) return inTurn(() => travel(topPlace()))
  const isTyped = !delta && to !== from
  if (!isTyped && uncover()) return
  // A long step back closes the pages one after the other, until one of them stays open.
  for (; topPage.value && topPage.value.place > place(); stack.pop())
    if (topPage.value.stays?.()) return undoSteps()
  const address = to.replace(/^\//, '')
  const index = stack.findIndex(page => page.place === place())
  if (index >= 0 && stack[index]?.address === address) stack.splice(index + 1)
  else if (index >= 0) stack.splice(index, stack.length, makePage(place(), address))
  else if (place() <= topPlace()) startWith(homeRoute())
  else if (delta) openAgain(address)
  else stack.push(makePage(place(), address))
  if (delta < 0) undoSteps()
})

/** The address that the app was opened with, as a route with its query. */
export const openedAddress = () => history.location.replace(/^\//, '')

export const pageKey: InjectionKey<PageContext> = Symbol('page')
export interface PageContext {
  readonly route: string
  readonly query: Query
  /** The element in which the page scrolls. */
  readonly scroller: Ref<HTMLElement | undefined>
  /** The number of bars at the lower edge of the page. Floating elements are placed above them. */
  readonly lowerBars: Ref<number>
  /** Sends an answer to the page that opened this one, if it listens and is still open. Each `name` works only once. */
  answer<Name extends keyof Answers>(
    name: Name,
    ...answer: undefined extends Answers[Name] ? [Answers[Name]?] : [Answers[Name]]
  ): void
  /**
   * Closes this page, or the top `pages` pages, and resolves when the browser has followed. If the user has left this
   * page or opened another one over it meanwhile, nothing closes and the result is false.
   */
  close(pages?: number): Promise<void> | false
  /** Sends an answer and closes the page. Does nothing if the user has already left it. */
  reply<Name extends keyof Answers>(name: Name, answer: Answers[Name]): void
  /** Adds a function that is called when the user goes back. If one returns true, the page stays open. */
  onBack(stays: () => boolean): void
  /** Sets what happens when the user pulls the page down. */
  onPullDown(refresh: () => unknown): void
}

/** The page that the calling component belongs to. */
export function usePage(): PageContext {
  const page = inject(pageKey)
  if (!page) throw new Error('usePage() is called outside a page')
  return page
}

export function makeContext(page: Page) {
  const heard = new Set<string>()
  const refresh = shallowRef<() => unknown>()
  function tell(name: keyof Answers, answer: unknown) {
    const hear = page.hears[name] as ((answer: unknown) => void) | undefined
    const closed = page.opener && !livingPages.value.includes(page.opener)
    if (!hear || heard.has(name) || closed) return
    heard.add(name)
    hear(answer)
  }
  const isShown = () => topPage.value === page
  const context: PageContext = {
    route: page.route,
    query: page.query,
    scroller: ref(),
    lowerBars: ref(0),
    answer: (name, ...[answer]) => tell(name, answer),
    close(pages = 1) {
      if (!isShown()) return false
      leave(pages)
      return lastStep
    },
    reply(name, answer) {
      if (context.close()) tell(name, answer)
    },
    onBack(stays) {
      const others = page.stays
      page.stays = () => others?.() || stays()
    },
    onPullDown: action => {
      refresh.value = action
    },
  }
  return { context, refresh }
}

const refreshes = ref(0)
/** Makes the open pages fetch their data again, except those that fetch it only once, such as forms. */
export const refreshPages = () => void refreshes.value++
export const onRefresh = (action: () => void) => void watch(refreshes, () => action())

/** Runs `action` whenever the user returns to the page, and on refreshPages() while it is shown. */
export function onReturn(action: () => void) {
  let away = false
  onRefresh(() => away || action())
  onDeactivated(() => {
    away = true
  })
  onActivated(() => {
    if (away) action()
    away = false
  })
}

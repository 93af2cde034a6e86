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
 * One stack of pages, which the browser's history follows: the back key, the browser's back button and goBack() are the
 * same thing. A page is known by its place in the stack, not by its route, so that a detail page can open over itself.
 */

export type Query = Readonly<Record<string, string>>
/** Query values as callers write them; empty ones are left out of the address. */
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
}

const history = createWebHashHistory()
let keys = 0

/** The open pages, the one that shows last. */
export const stack = shallowReactive<Page[]>([])
/** The tabs that were opened. They live on beside the stack, whose first page is one of them. */
const tabs = shallowReactive<Page[]>([])
export const topPage = computed(() => stack.at(-1))
export const livingPages = computed(() => [...tabs, ...stack.filter(page => !isTab(page.route))])

/** The page that was last opened at each place of the history. */
const latest = new Map<number, Page>()

/** Where the browser is. It needs a moment to follow. */
const place = () => Number(history.state.position ?? 0)
/** Where it has to be. */
const topPlace = () => topPage.value?.place ?? place()
export const homeRoute = (): Route => (getToken() ? 'pages/tabbar/home' : 'pages/login/index')

/**
 * An address that comes from elsewhere: the server's menu, the browser. The compiler can't know whether the app has
 * such a page; where it has none, the user is told so.
 */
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

/** What the browser is asked for while it goes back waits its turn. */
let lastStep = Promise.resolve()
let waiting = 0
function inTurn(step: () => void | Promise<void>) {
  const result = waiting++ ? lastStep.then(step) : step()
  if (result) lastStep = result.finally(() => waiting--)
  else waiting--
}

/**
 * Takes the browser to a place of its history, whatever steps its user takes meanwhile. A browser that was asked too often
 * stays where it is for some seconds; nobody may wait for it for ever.
 */
async function travel(target: number) {
  for (let tries = 0; tries < 5 && place() !== target; tries++) {
    await new Promise<void>(done => {
      window.addEventListener('popstate', () => done(), { once: true })
      setTimeout(done, 1000)
      history.go(target - place())
    })
    // A step that is still under way would lead past it.
    if (place() !== target) await new Promise(done => setTimeout(done, 50))
  }
}

/**
 * Opens a page on top of the others. Its answers come to `hears`, each once at most, and to nobody else.
 * A tab is switched to instead. While something is saved, no page opens.
 */
export function openPage(route: Route, query: QueryInput = {}, hears: Hears = {}) {
  if (document.body.inert) return
  const address = addressOf(route, query)
  if (isTab(address.split('?')[0] ?? '')) return startWith(address)
  stack.push(makePage(topPlace() + 1, address, hears, topPage.value))
  inTurn(() => history.push(`/${address}`))
}

/** Opens a page in place of the one that shows. */
export function redirectTo(route: Route, query: QueryInput = {}) {
  const address = addressOf(route, query)
  stack.splice(-1, 1, makePage(topPlace(), address))
  inTurn(() => history.replace(`/${address}`))
}

/** Opens a page with none beneath it. The tabs start anew. */
export function relaunch(route: Route, query: QueryInput = {}) {
  tabs.length = 0
  startWith(addressOf(route, query))
}

/** Shows a tab as it was left, and closes the pages that lay on the tabs. */
export function switchTab(route: Route) {
  startWith(addressOf(route))
}

function startWith(address: string) {
  // Its user may have gone back to before the first page.
  const first = Math.min(place(), stack[0]?.place ?? place())
  stack.splice(0, stack.length, makePage(first, address))
  inTurn(() => travel(first).then(() => history.replace(`/${address}`)))
}

/** Closes a number of pages; the first one, or more than there are, lead home. */
function leave(pages: number) {
  if (stack.length <= pages) return startWith(homeRoute())
  stack.splice(-pages)
  const top = topPlace()
  inTurn(() => travel(top))
}

/**
 * Until when steps back are undone: their user has taken them before he saw what the last one did. Taps on "back" are
 * weighed like all taps.
 */
let unseenUntil = 0
/** Whoever taps something has seen it. */
window.addEventListener('click', () => (unseenUntil = 0), true)
function undoSteps(isLate = false) {
  const top = topPlace()
  inTurn(async () => {
    await new Promise<void>(whenDrawn)
    await travel(top)
    // Whoever goes on stepping back gets there.
    if (!isLate) unseenUntil = performance.now() + 400
  })
}

/** What a tap on "back" does. Pages that close by themselves use `close` of usePage(). */
export function goBack() {
  if (waiting) return
  leave(1)
  undoSteps()
}

/** What lies over the page: the panel, sheet, dialog or veil that was opened last. What is being saved covers all. */
export function findCover() {
  if (document.body.inert) return document.body
  const shown =
    ':is(.van-overlay, [data-cover], .van-toast--loading):not([class*="fade-leave"], [style*="display: none"])'
  const covers = [...document.querySelectorAll<HTMLElement>(shown)]
  return covers.sort((a, b) => Number(a.style.zIndex) - Number(b.style.zIndex)).at(-1)
}

/** Takes away what lies over the page, one thing with each step back. False when the page itself is to close. */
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

/** "Forward" opens a page again, unless it is to tell something to a page that has closed. */
function openAgain(address: string) {
  const { address: before, opener, hears = {} } = latest.get(place()) ?? {}
  const isHeard = opener === topPage.value || !Object.keys(hears).length
  if (place() === topPlace() + 1 && before === address && isHeard)
    stack.push(makePage(place(), address, hears, topPage.value))
  else inTurn(() => travel(topPlace()))
}

/** Steps that the browser takes at its user's wish. What the app itself asks for is done in turn. */
history.listen((to, from, { delta }) => {
  if (waiting) return
  // Going forward takes nothing away, and opens nothing beneath a sheet.
  if (delta > 0 && findCover()) return inTurn(() => travel(topPlace()))
  const isTyped = !delta && to !== from
  if (!isTyped && uncover()) return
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
  /** How many bars the page has at its lower edge. What floats over the page stands above them. */
  readonly lowerBars: Ref<number>
  /** Tells the page that opened this one, if it listens and is still open. The second time nothing happens. */
  answer<Name extends keyof Answers>(
    name: Name,
    ...answer: undefined extends Answers[Name] ? [Answers[Name]?] : [Answers[Name]]
  ): void
  /**
   * Closes the page when its work is done, and those beneath it that belong to it, and ends with that. False when the
   * user has left it by then, or has opened another page over it: what he looks at now stays.
   */
  close(pages?: number): Promise<void> | false
  /**
   * Answers with what the user has chosen or entered, and closes the page. When he has left it, it counts no longer.
   */
  reply<Name extends keyof Answers>(name: Name, answer: Answers[Name]): void
  /** What a pull at the top of the page does. */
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
    onPullDown: action => {
      refresh.value = action
    },
  }
  return { context, refresh }
}

/** Rises when what open pages show may be out of date. */
const refreshes = ref(0)
/** Lets the open pages fetch anew what they show. */
export const refreshPages = () => void refreshes.value++
export const onRefresh = (action: () => void) => void watch(refreshes, () => action())

/** Runs when the page is shown again, not when it is shown first, and when what it shows has to be fetched anew. */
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

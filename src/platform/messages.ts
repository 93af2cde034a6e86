import { h, render, watch } from 'vue'
import { settled, topPage } from './pages'

/** Short messages and dialogs. The controls behind them are fetched when first used. */

const controls = () => import('./messageControls')
/** Counts what covers the page for a while: only the last one may show or close. */
let latest = 0
let lastToast = ''
/** The text of the dialog that waits to be acknowledged. */
let dialogText = ''
/** What the page has written into itself last, such as why it could not load. */
let pageText = { message: '', until: 0 }

/** A text that goes away by itself. It isn't shown when a dialog or the page says the same. */
export function toast(message: string | undefined) {
  const isOnPage = message === pageText.message && performance.now() < pageText.until
  if (!message || message === dialogText || isOnPage) return
  const mine = ++latest
  lastToast = message
  // The same text again would go with the first one, if nothing else about it had changed.
  const duration = 2000 + (mine % 2)
  void controls().then(
    ({ showToast }) => mine === latest && showToast({ message, wordBreak: 'break-word', duration }),
  )
}

function closeMessage() {
  latest++
  void controls().then(({ closeToast }) => closeToast())
}

/** The page itself says this now. A short message with the same text goes, and none follows for a second. */
export function takeBack(message: string) {
  if (message === lastToast) closeMessage()
  pageText = { message, until: performance.now() + 1000 }
}

/**
 * Covers the page until the function that it returns is called, or the user has gone back. With a delay, not when
 * something else is said before.
 */
export function showLoading(message = '', delay = 0) {
  const before = latest
  let mine = 0
  const timer = setTimeout(async () => {
    if (latest !== before) return
    mine = ++latest
    const { showLoadingToast } = await controls()
    if (mine === latest) showLoadingToast({ message, duration: 0, forbidClick: true })
  }, delay)
  const hide = () => {
    clearTimeout(timer)
    if (mine === latest) closeMessage()
  }
  window.addEventListener('popstate', () => document.body.inert || hide(), { once: true })
  return hide
}

/**
 * Dialogs show one after the other, so that none takes the place of another unread. Whatever holds the page, a dialog has
 * to be answered.
 */
let dialogs: Promise<unknown> = Promise.resolve()
function inTurn<T>(show: (use: Awaited<ReturnType<typeof controls>>) => Promise<T>) {
  const shown = dialogs.then(controls).then(async use => {
    // What closes a page or a dialog would close this one, too.
    await settled()
    // A question that comes too late releases nothing.
    const answer = show(use)
    document.body.inert = false
    return Promise.race([answer, goneBack()])
  })
  dialogs = shown.catch(() => {})
  return shown
}

/** A dialog closes when the browser goes back, without a word from the control: that is a no. */
const goneBack = () => new Promise<never>((_, no) => window.addEventListener('popstate', no, { once: true }))

/** Asks a question; true when the user confirms. Once another page shows it comes too late, and that is a no. */
export function confirm(message: string, title = '温馨提示', confirmButtonText = '确认'): Promise<boolean> {
  const page = topPage.value
  return inTurn(({ showConfirmDialog }) => {
    if (page !== topPage.value) throw undefined
    return showConfirmDialog({ title, message, confirmButtonText, cancelButtonText: '取消' })
  }).then(
    () => true,
    () => false,
  )
}

/** Tells something; true when the user acknowledges it. */
export function notice(message: string, title = '系统提示'): Promise<boolean> {
  dialogText = message
  return inTurn(({ showDialog }) => showDialog({ title, message, confirmButtonText: '确认' }))
    .then(
      () => true,
      () => false,
    )
    .finally(() => {
      dialogText = ''
    })
}

/** Offers several ways to go on. Gives the chosen one, and none when the user has thought better of it. */
export async function choose(...ways: string[]) {
  const page = topPage.value
  const { ActionSheet } = await controls()
  if (page !== topPage.value) return
  const place = document.body.appendChild(document.createElement('div'))
  const way = await new Promise<string | undefined>(done => {
    const actions = ways.map(name => ({ name, callback: () => done(name) }))
    // A notification may open another page meanwhile.
    watch(topPage, () => done(undefined), { once: true })
    render(
      h(ActionSheet, { show: true, actions, cancelText: '取消', 'onUpdate:show': () => done(undefined) }),
      place,
    )
  })
  render(null, place)
  place.remove()
  return way
}

/** Images over the whole screen. */
export async function previewImages(images: string[], startPosition = 0) {
  const page = topPage.value
  const { showImagePreview } = await controls()
  if (page !== topPage.value) return
  const opened = performance.now()
  // It closes 250 ms after a touch, also after the second one of the double tap that has opened it.
  const beforeClose = () => performance.now() > opened + 700
  showImagePreview({ images, startPosition, closeable: true, beforeClose })
}

import type { DialogOptions } from 'vant/es/dialog'
import { h, render, watch } from 'vue'
import { loadCode } from './loadCode'
import { type Page, topPage } from './pages'

/** Short messages and dialogs. The controls behind them are fetched when first used. */

const load = () => import('./messageControls')
const controls = () => loadCode(load)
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
 * Covers the page until its user goes back, or the function that it returns is called: that tells whether he has. With a
 * delay, not when something else is said before.
 */
export function showLoading(message = '', delay = 0) {
  const before = latest
  let mine = 0
  let isLeft = false
  const onClose = () => {
    isLeft = true
  }
  const timer = setTimeout(async () => {
    if (latest !== before) return
    mine = ++latest
    const { showLoadingToast } = await controls()
    if (mine === latest)
      showLoadingToast({ message, duration: 0, forbidClick: true, closeOnClick: true, onClose })
  }, delay)
  return () => {
    clearTimeout(timer)
    if (mine === latest) closeMessage()
    return isLeft
  }
}

/**
 * Dialogs show one after the other, so that none takes the place of another unread. Whatever holds the page, a dialog has
 * to be answered. Going back is a no, and a question about a page goes with it.
 */
let dialogs = Promise.resolve(false)
function show(options: DialogOptions, page?: Page) {
  const isLate = () => Boolean(page) && page !== topPage.value
  dialogs = dialogs
    .then(controls)
    .then(({ showDialog, closeDialog }) => {
      // A question that comes too late releases nothing.
      if (isLate()) return false
      document.body.inert = false
      return new Promise<boolean>(done => {
        function end(answer = false) {
          stop()
          closeDialog()
          done(answer)
        }
        const stop = watch(topPage, () => isLate() && end())
        // Only going back taps what dims the page. By itself the control would close at each step of the browser, also at
        // that of a page that is just closing.
        const onClickOverlay = ({ isTrusted }: Event) => isTrusted || end()
        // It dims also a sheet that was opened before it.
        const overlayStyle = { background: 'var(--van-overlay-background)' }
        // Keys press its buttons. By itself Enter would say yes, also to whoever still holds it.
        const own = { overlayStyle, closeOnPopstate: false, keyboardEnabled: false, onClickOverlay }
        showDialog({ ...options, ...own }).then(
          () => end(true),
          () => end(),
        )
      })
    })
    .catch(() => false)
  return dialogs
}

/** Asks a question; true when the user confirms. */
export function confirm(message: string, title = '温馨提示', confirmButtonText = '确认') {
  const buttons = { confirmButtonText, showCancelButton: true, cancelButtonText: '取消' }
  return show({ title, message, ...buttons }, topPage.value)
}

/** Tells something; true when the user acknowledges it. */
export function notice(message: string, title = '系统提示') {
  dialogText = message
  return show({ title, message, confirmButtonText: '确认' }).finally(() => {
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

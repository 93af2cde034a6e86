import type { DialogOptions } from 'vant/es/dialog'
import { h, render, watch } from 'vue'
import { loadCode } from './loadCode'
import { type Page, topPage } from './pages'

/** Toasts, dialogs, action sheets and image previews. Their controls are loaded after the start, or on first use. */

const load = () => import('./messageControls')
const controls = () => loadCode(load)
/** The number of the last toast or loading indicator. Only the last one may show or close. */
let latest = 0
let lastToast = ''
/** The text of the latest notice. Until that is answered, toasts don't repeat it. */
let dialogText = ''
/** The last message on the page itself, such as why it could not load. Toasts don't repeat it before `until`. */
let pageText = { message: '', until: 0 }

/** Shows a short message for 2 s. Does nothing if a notice or the page already says the same. */
export function toast(message: string | undefined) {
  const isOnPage = message === pageText.message && performance.now() < pageText.until
  if (!message || message === dialogText || isOnPage) return
  const mine = ++latest
  lastToast = message
  // The control only restarts its timer when an option has changed, so the duration alternates for repeated texts.
  const duration = 2000 + (mine % 2)
  // Vant gives toasts the role of a dialog. Screen readers don't read one that opens without getting the focus.
  const options = { message, wordBreak: 'break-word', duration, role: 'alert' } as const
  void controls().then(({ showToast }) => mine === latest && showToast(options))
}

function closeMessage() {
  latest++
  void controls().then(({ closeToast }) => closeToast())
}

/** Call this when the page itself shows the message: a toast with the same text closes, and none follows for 1 s. */
export function takeBack(message: string) {
  if (message === lastToast) closeMessage()
  pageText = { message, until: performance.now() + 1000 }
}

/**
 * Covers the page with a loading indicator until the user goes back or the returned function is called, which tells
 * whether they went back. With a `delay`, it doesn't show if another message comes first.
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
    lastToast = ''
    const { showLoadingToast } = await controls()
    // `closeOnClick` is for `uncover()`, which clicks the indicator. Taps of the user don't reach it.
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
 * Dialogs wait for each other, so that none replaces another one unread. They unlock a page that is locked by a save,
 * since they have to be answered. Going back answers false. With a `page`, they also close when another page is shown.
 */
let dialogs = Promise.resolve(false)
function show(options: DialogOptions, page?: Page) {
  const isLate = () => Boolean(page) && page !== topPage.value
  dialogs = dialogs
    .then(controls)
    .then(({ showDialog, closeDialog }) => {
      // The user is on another page by now. Don't ask there, nor unlock it.
      if (isLate()) return false
      document.body.inert = false
      return new Promise<boolean>(done => {
        function end(answer = false) {
          stop()
          closeDialog()
          done(answer)
        }
        const stop = watch(topPage, () => isLate() && end())
        // `uncover()` closes the dialog by clicking its overlay; taps of the user don't. With `closeOnPopstate`, the
        // dialog would also close when the app itself goes back.
        const onClickOverlay = ({ isTrusted }: Event) => isTrusted || end()
        // `BottomSheet.vue` makes all overlays but the last one in the DOM transparent. A sheet below this dialog can
        // come later in the DOM, so keep the dialog's overlay dark.
        const overlayStyle = { background: 'var(--van-overlay-background)' }
        // With `keyboardEnabled`, Enter would confirm the dialog even if the key is still held from before.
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

/** Shows a message in a dialog; true when the user acknowledges it. */
export function notice(message: string, title = '系统提示') {
  dialogText = message
  return show({ title, message, confirmButtonText: '确认' }).finally(() => {
    dialogText = ''
  })
}

/** Lets the user choose one of several actions. Undefined if they cancel. */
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

/** Shows images in full screen. */
export async function previewImages(images: string[], startPosition = 0) {
  const page = topPage.value
  const { showImagePreview } = await controls()
  if (page !== topPage.value) return
  const opened = performance.now()
  // The preview closes 250 ms after a tap. Ignore the second tap of the double tap that opened it.
  const beforeClose = () => performance.now() > opened + 700
  showImagePreview({ images, startPosition, closeable: true, beforeClose })
}

import { isTab } from '@/utils/routes'
import { hasPush, isPhone } from './device'
import { goBack, homeRoute, topPage, uncover } from './pages'
import { getToken, onStored, storage } from './storage'

/** Functions that need the phone's native shell. In a browser they do nothing. */

export async function closeSplash() {
  if (isPhone) await (await import('@capacitor/splash-screen')).SplashScreen.hide()
}

/** The back key closes the topmost sheet or dialog, else the page. On a tab or the sign-in page it exits the app. */
export async function watchBackKey() {
  if (!isPhone) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => {
    if (uncover()) return
    const route = topPage.value?.route ?? ''
    if (isTab(route) || route === homeRoute()) App.exitApp()
    else goBack()
  })
}

/** Phones may clear the web view's storage. This keeps a second copy, and restores lost values from it. */
export async function keepStorage() {
  if (!isPhone) return
  const { Preferences } = await import('@capacitor/preferences')
  const readCopies = async () => {
    const lost = (await Preferences.keys()).keys.filter(key => localStorage.getItem(key) === null)
    return Promise.all(lost.map(async key => ({ key, ...(await Preferences.get({ key })) })))
  }
  // After 2 s the app starts without them, or the splash screen would stay forever.
  const patience = new Promise<never[]>(done => setTimeout(done, 2000, []))
  for (const { key, value } of await Promise.race([readCopies(), patience]))
    if (value) storage.set(key, JSON.parse(value))
  onStored((key, text) =>
    text === null ? void Preferences.remove({ key }) : void Preferences.set({ key, value: text }),
  )
}

const push = () => import('@capacitor/push-notifications')

let listening: Promise<unknown> | undefined
/**
 * Passes the push service's id for this device to `learn`, also when it changes. The phone first asks the user to allow
 * notifications, so call this only after sign-in, when they have accepted the agreements.
 */
export async function learnClientId(learn: (clientId: string) => void) {
  const saved = storage.get('APP_CID')
  if (!hasPush) return saved && learn(saved)
  const { PushNotifications } = await push()
  const { receive } = await PushNotifications.requestPermissions()
  if (receive !== 'granted') return
  listening ??= Promise.all([
    PushNotifications.addListener('registration', ({ value }) => {
      storage.set('APP_CID', value)
      if (getToken()) learn(value)
    }),
    PushNotifications.addListener('registrationError', console.log),
  ])
  await listening
  await PushNotifications.register()
}

interface Payload {
  type: string
  process_id: number | string
}
export interface PushEvent {
  /** "click" when the user tapped the notification, "receive" when it came while the app was open. */
  type: 'click' | 'receive'
  data: { payload?: Payload }
}
/** Some push services send `payload` as a JSON text, others send its fields directly. */
const read = ({ payload, ...fields }: { payload?: Payload | string } & Payload) => ({
  payload: typeof payload === 'string' ? JSON.parse(payload) : (payload ?? fields),
})

export async function watchPush(hear: (event: PushEvent) => void) {
  if (!hasPush) return
  const { PushNotifications } = await push()
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    hear({ type: 'click', data: read(notification.data) }),
  )
  await PushNotifications.addListener('pushNotificationReceived', ({ data }) =>
    hear({ type: 'receive', data: read(data) }),
  )
  // Stop notifications at sign-out, and again at the next start in case the phone was offline then.
  const end = () => {
    PushNotifications.unregister().catch(console.log)
    // Notifications that are already shown name this user's records.
    PushNotifications.removeAllDeliveredNotifications().catch(console.log)
  }
  if (!getToken() && storage.get('APP_CID')) end()
  onStored((key, text) => key === 'token' && text === null && end())
}

import { isTab } from '@/utils/routes'
import { hasPush, isPhone } from './device'
import { goBack, homeRoute, topPage, uncover } from './pages'
import { getToken, onStored, storage } from './storage'

/** What only a phone's shell can do. In a browser these functions do nothing. */

export async function closeSplash() {
  if (isPhone) await (await import('@capacitor/splash-screen')).SplashScreen.hide()
}

/** The back key closes what lies over the page, else the page; on a tab and at the sign-in it leaves the app. */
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

/** A phone may empty the storage of its web view. A second copy brings the values back. */
export async function keepStorage() {
  if (!isPhone) return
  const { Preferences } = await import('@capacitor/preferences')
  const readCopies = async () => {
    const lost = (await Preferences.keys()).keys.filter(key => localStorage.getItem(key) === null)
    return Promise.all(lost.map(async key => ({ key, ...(await Preferences.get({ key })) })))
  }
  // The app starts without them when they don't come: nothing else would ever close the splash.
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
 * Tells the id under which the push service knows this device, also when it gets another one. The phone asks the user
 * for notifications first, so this waits until somebody has signed in and thereby agreed.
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
/** Some push services carry nothing but texts, others leave out the envelope. */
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
  // Whoever signs out gets no more of them here, even if the phone was offline at that moment.
  const end = () => {
    PushNotifications.unregister().catch(console.log)
    // Those that show already name his records.
    PushNotifications.removeAllDeliveredNotifications().catch(console.log)
  }
  if (!getToken() && storage.get('APP_CID')) end()
  onStored((key, text) => key === 'token' && text === null && end())
}

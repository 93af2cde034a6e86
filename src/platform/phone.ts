import { isPhone } from './device'
import { goBack, isCovered, stack } from './pages'
import { copies, storage } from './storage'

/** What only a phone's shell can do. In a browser these functions do nothing. */

export async function closeSplash() {
  if (isPhone) await (await import('@capacitor/splash-screen')).SplashScreen.hide()
}

/** The back key closes what lies over the page, else the page; on the first page it leaves the app. */
export async function watchBackKey() {
  if (!isPhone) return
  const { App } = await import('@capacitor/app')
  await App.addListener('backButton', () => {
    if (isCovered()) window.dispatchEvent(new PopStateEvent('popstate', { state: window.history.state }))
    else if (stack.length > 1) goBack()
    else App.exitApp()
  })
}

/** A phone may empty the storage of its web view. A second copy brings the values back. */
export async function keepStorage() {
  if (!isPhone) return
  const { Preferences } = await import('@capacitor/preferences')
  const { keys } = await Preferences.keys()
  for (const key of keys) {
    const { value } = await Preferences.get({ key })
    if (value !== null && localStorage.getItem(key) === null) localStorage.setItem(key, value)
  }
  copies.add((key, text) =>
    text === null ? void Preferences.remove({ key }) : void Preferences.set({ key, value: text }),
  )
}

export interface PushEvent {
  /** "click" when the user tapped the notification, "receive" when it came while the app was open. */
  type: 'click' | 'receive'
  data: { payload?: { type: string; process_id: number | string } }
}

/**
 * The id under which the push service knows this device, or knew it before. The phone asks the user for notifications
 * first, so this waits until somebody has signed in and thereby agreed.
 */
export async function learnClientId(): Promise<string> {
  try {
    const id = await pushClientId()
    if (id) storage.set('APP_CID', id)
  } catch (failure) {
    console.log(failure)
  }
  return storage.get('APP_CID')
}

async function pushClientId(): Promise<string> {
  if (!isPhone) return ''
  const { PushNotifications } = await import('@capacitor/push-notifications')
  const permission = await PushNotifications.requestPermissions()
  if (permission.receive !== 'granted') return ''
  return new Promise((resolve, reject) => {
    void PushNotifications.addListener('registration', ({ value }) => resolve(value))
    void PushNotifications.addListener('registrationError', reject)
    void PushNotifications.register()
  })
}

export async function watchPush(hear: (event: PushEvent) => void) {
  if (!isPhone) return
  const { PushNotifications } = await import('@capacitor/push-notifications')
  await PushNotifications.addListener('pushNotificationActionPerformed', ({ notification }) =>
    hear({ type: 'click', data: { payload: notification.data } }),
  )
  await PushNotifications.addListener('pushNotificationReceived', notification =>
    hear({ type: 'receive', data: { payload: notification.data } }),
  )
}

/** Set by the phone's native shell before any script runs. Browsers don't have it. */
interface Shell {
  isNativePlatform(): boolean
  getPlatform(): 'android' | 'ios' | 'web'
  isPluginAvailable(name: string): boolean
}
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

export const isPhone = shell?.isNativePlatform() ?? false
export const platformName = shell?.getPlatform() ?? 'web'
/** False on Android until the app is built with the keys for notifications (see README.md). */
export const hasPush = isPhone && Boolean(shell?.isPluginAvailable('PushNotifications'))

/** The user points with a mouse and can't swipe. */
export const hasMouse = matchMedia('(hover: hover) and (pointer: fine)').matches

/** Whether an input method handles the key. Safari marks the key that ends a word only by keyCode 229. */
export const isComposed = ({ isComposing, keyCode }: KeyboardEvent) => isComposing || keyCode === 229

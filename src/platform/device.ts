/** The phone's shell puts this object into the page before any script runs. In a browser there is none. */
interface Shell {
  isNativePlatform(): boolean
  getPlatform(): 'android' | 'ios' | 'web'
  isPluginAvailable(name: string): boolean
}
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

export const isPhone = shell?.isNativePlatform() ?? false
export const platformName = shell?.getPlatform() ?? 'web'
/** Android has no notifications until somebody gets the keys for them. */
export const hasPush = isPhone && Boolean(shell?.isPluginAvailable('PushNotifications'))

/** The user points with a mouse and can't swipe. */
export const hasMouse = matchMedia('(hover: hover) and (pointer: fine)').matches

/** The key belongs to the input method. Safari sends it after the word has ended; only its code tells then. */
export const isComposed = ({ isComposing, keyCode }: KeyboardEvent) => isComposing || keyCode === 229

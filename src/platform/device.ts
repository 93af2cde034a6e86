/** The phone's shell puts this object into the page before any script runs. In a browser there is none. */
interface Shell {
  isNativePlatform(): boolean
  getPlatform(): 'android' | 'ios' | 'web'
}
const shell = (globalThis as { Capacitor?: Shell }).Capacitor

export const isPhone = shell?.isNativePlatform() ?? false
export const platformName = shell?.getPlatform() ?? 'web'

/** The user points with a mouse and can't swipe. */
export const hasMouse = matchMedia('(hover: hover) and (pointer: fine)').matches

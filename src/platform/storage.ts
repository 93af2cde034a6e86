type Hear = (key: string, text: string | null) => void
const listeners = new Set<Hear>()
/** Calls `hear` with each value that this tab stores, as JSON, and with null for each one that it removes. */
export const onStored = (hear: Hear) => void listeners.add(hear)

/** The few values that survive a restart, stored as JSON. A missing one reads as an empty text. */
export const storage = {
  // biome-ignore lint/suspicious/noExplicitAny: the caller knows what it stored
  get(key: string): any {
    const text = localStorage.getItem(key)
    if (text === null) return ''
    try {
      return JSON.parse(text)
    } catch {
      return text
    }
  },
  set(key: string, value: unknown) {
    const text = JSON.stringify(value)
    localStorage.setItem(key, text)
    for (const hear of listeners) hear(key, text)
  },
  remove(key: string) {
    localStorage.removeItem(key)
    for (const hear of listeners) hear(key, null)
  },
}

export const getToken = (): string => storage.get('token')
export const removeToken = () => storage.remove('token')
export const setUserInfo = (user: unknown) => storage.set('userInfo', user)
export const removeUserInfo = () => storage.remove('userInfo')
export const getServeUrl = (): string => storage.get('serveUrl')
export const removeStation = () => storage.remove('station')
export const removeDepartment = () => storage.remove('department')
export const getMenuCache = () => storage.get('menu')
export const getButtonAuthCache = () => storage.get('buttonAuth')

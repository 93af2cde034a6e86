/**
 * The few values that survive a restart. They keep their JSON shape; a key that was never written reads as
 * an empty text.
 */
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
    localStorage.setItem(key, JSON.stringify(value))
    for (const keep of copies) keep(key, JSON.stringify(value))
  },
  remove(key: string) {
    localStorage.removeItem(key)
    for (const keep of copies) keep(key, null)
  },
}

/** Told of every change: a phone keeps a second copy, because its web view may drop the first. */
export const copies = new Set<(key: string, text: string | null) => void>()

export const getToken = (): string => storage.get('token')
export const removeToken = () => storage.remove('token')
export const setUserInfo = (user: unknown) => storage.set('userInfo', user)
export const removeUserInfo = () => storage.remove('userInfo')
export const getServeUrl = (): string => storage.get('serveUrl')
export const removeStation = () => storage.remove('station')
export const removeDepartment = () => storage.remove('department')
export const getMenuCache = () => storage.get('menu')
export const getButtonAuthCache = () => storage.get('buttonAuth')

import { getToken, onStored, storage } from './storage'

/*
 * Browser tabs share their storage, so the user may sign out or switch accounts in another tab. Requests from this tab
 * would then use the new account, so it restarts before it sends any.
 */

const account = () => (getToken() ? String(storage.get('userInfo')?.id) : '')
let own = account()
onStored(() => {
  own = account()
})

/** Restarts the app if the account has changed in another tab, and returns whether it does. */
export function followsOtherTab() {
  if (account() === own) return false
  history.replaceState(null, '', '#/')
  location.reload()
  return true
}
window.addEventListener('storage', followsOtherTab)

import { getToken, onStored, storage } from './storage'

/*
 * The tabs of a browser share what is stored, so another one may sign in somebody else, or sign out. This one then
 * starts anew as that user, before it sends anything in his name.
 */

const account = () => (getToken() ? String(storage.get('userInfo')?.id) : '')
let own = account()
onStored(() => {
  own = account()
})

/** Whether the app starts anew, because the user has changed elsewhere. */
export function followsOtherTab() {
  if (account() === own) return false
  history.replaceState(null, '', '#/')
  location.reload()
  return true
}
window.addEventListener('storage', followsOtherTab)

import { bindPhone } from './api/bindPhone'
import { asRoute, homeRoute, openedAddress, relaunch } from './platform/pages'
import { closeSplash, watchPush } from './platform/phone'
import { getToken, storage } from './platform/storage'
import { hearPush } from './push'

const signIn = /^pages\/login\//
/** Can be read without signing in. */
const agreements = /^z_subPackage_myInfor\/pages\/privacy\//

const closeSplashscreen = () => void setTimeout(closeSplash, 1500)

/** Opens the first page: the guide at the very first start, later home, sign-in or the page in the address. */
export function launch() {
  const opened = storage.get('isFirstOpen')
  console.log('isFirstOpen', opened)
  if (!opened) storage.set('isFirstOpen', true)
  closeSplashscreen()
  const address = openedAddress()
  const allowed = agreements.test(address) || (address && signIn.test(address) !== Boolean(getToken()))
  relaunch(!opened ? 'pages/info-page' : allowed ? asRoute(address) : homeRoute())

  document.addEventListener('visibilitychange', () => document.hidden && console.log('App Hide'))
  if (getToken()) void bindPhone()
  void watchPush(hearPush)
}

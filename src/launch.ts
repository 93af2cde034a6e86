import { homeRoute, openedAddress, relaunch } from './platform/pages'
import { closeSplash, pushClientId, watchPush } from './platform/phone'
import { getToken, storage } from './platform/storage'
import { hearPush } from './push'

/** Pages that can be read before signing in; a reload stays on them. */
const readable = /^(pages\/login\/|z_subPackage_myInfor\/pages\/privacy\/)/

export const closeSplashscreen = () => void setTimeout(closeSplash, 1500)

/** Opens the first page: the guide once, then home or sign-in, or the page that the address names. */
export function launch() {
  const opened = storage.get('isFirstOpen')
  console.log('isFirstOpen', opened)
  if (!opened) storage.set('isFirstOpen', true)
  closeSplashscreen()
  const address = openedAddress()
  const allowed = address && readable.test(address) !== Boolean(getToken())
  relaunch(!opened ? 'pages/info-page' : allowed ? address : homeRoute())

  pushClientId().then(
    id => id && storage.set('APP_CID', id),
    failure => console.log(failure),
  )
  void watchPush(hearPush)
}

import { h, render } from 'vue'
import { isPhone, platformName } from './device'
import { notice } from './messages'
import PermissionPanel from './PermissionPanel.vue'

interface PermissionRequest {
  /** Android's name for the permission, without "android.permission.". */
  permissionID: string
  /** Title and text of the explanation that is shown while the system asks. */
  title: string
  content: string
}
export interface PermissionOutcome {
  isAuthor: boolean
  msg?: string
}

const services = () => import('./phoneServices')

/** The explanation on the screen, at most one. */
export let permissionPanelView: HTMLElement | undefined

function closePermissionPanel() {
  if (!permissionPanelView) return
  render(null, permissionPanelView)
  permissionPanelView.remove()
  permissionPanelView = undefined
}

/** On Android, asks for a missing permission. Rejects when the user refuses it, but not when the check fails. */
export async function checkDevicePermission(request: PermissionRequest): Promise<PermissionOutcome> {
  if (!request.permissionID) return { isAuthor: false, msg: '缺少permissionID' }
  if (platformName !== 'android') return { isAuthor: true }
  let state: string | undefined
  try {
    state = await ask(request)
  } catch (error) {
    return { isAuthor: false, msg: (error as Error).message || '检查权限失败' }
  }
  if (state === 'granted') return { isAuthor: true }
  const refusal = state === 'denied' ? '当前权限已被拒绝' : '您已拒绝当前权限'
  throw { isAuthor: false, msg: `${refusal}，是否前去设置中重新开启此权限` }
}

async function ask({ permissionID, title, content }: PermissionRequest) {
  const { permissionState, requestPermission } = await services()
  const permission = `android.permission.${permissionID}`
  if ((await permissionState(permission)) === 'granted') return 'granted'
  closePermissionPanel()
  permissionPanelView = document.body.appendChild(document.createElement('div'))
  render(h(PermissionPanel, { title, content }), permissionPanelView)
  return requestPermission(permission).finally(closePermissionPanel)
}

/** Asks for a missing permission and tells whether to go on. After a refusal, a dialog leads to the settings. */
export const allowsDevice = (request: PermissionRequest) =>
  checkDevicePermission(request).then(
    () => true,
    refusal => offerSettings(refusal).then(() => false),
  )

export async function offerSettings({ msg = '' }: PermissionOutcome) {
  if (await notice(msg)) openAppSettings()
}

/** Opens the app's page in the phone's settings. */
export function openAppSettings() {
  if (isPhone) services().then(({ openSettings }) => openSettings(), console.error)
}

import { registerPlugin } from '@capacitor/core'
import { platformName } from './device'

/** What the phone's system does for single pages. Fetched when first needed, and only on a phone. */

type PermissionState = 'granted' | 'denied' | 'prompt' | 'prompt-with-rationale'
interface AsksPermission {
  checkPermissions(): Promise<Record<string, PermissionState>>
  requestPermissions(): Promise<Record<string, PermissionState>>
}
interface Files extends AsksPermission {
  downloadFile(options: { url: string; path: string; directory: string }): Promise<{ path: string }>
}
interface Media {
  getAlbumsPath(): Promise<{ path: string }>
  createAlbum(options: { name: string }): Promise<void>
  saveVideo(options: { path: string; albumIdentifier?: string }): Promise<unknown>
}
const Filesystem = registerPlugin<Files>('Filesystem')
const Camera = registerPlugin<AsksPermission>('Camera')
const Media = registerPlugin<Media>('Media')
const FileViewer = registerPlugin<{ openDocumentFromLocalPath(options: { path: string }): Promise<void> }>(
  'FileViewer',
)
const NativeSettings = registerPlugin<{
  open(options: { optionAndroid: string; optionIOS: string }): Promise<unknown>
}>('NativeSettings')

/** Who answers for a permission, and under which name. Others are not asked for at run time, so they are held. */
const storage = { plugin: Filesystem, name: 'publicStorage' }
const holders: Record<string, { plugin: AsksPermission; name: string }> = {
  'android.permission.READ_EXTERNAL_STORAGE': storage,
  'android.permission.WRITE_EXTERNAL_STORAGE': storage,
  'android.permission.CAMERA': { plugin: Camera, name: 'camera' },
}

export async function permissionState(permission: string) {
  const holder = holders[permission]
  return holder ? (await holder.plugin.checkPermissions())[holder.name] : 'granted'
}

/** Shows the system's question. Afterwards "denied" means that it will not be asked again. */
export async function requestPermission(permission: string) {
  const holder = holders[permission]
  return holder ? (await holder.plugin.requestPermissions())[holder.name] : 'granted'
}

export const openSettings = () =>
  NativeSettings.open({ optionAndroid: 'application_details', optionIOS: 'app' })

/** Downloads a file among those of the app and gives its path. */
export async function downloadFile(url: string, filename: string) {
  return (await Filesystem.downloadFile({ url, path: filename, directory: 'EXTERNAL' })).path
}

export const openDocument = (path: string) => FileViewer.openDocumentFromLocalPath({ path })

export async function saveVideo(path: string) {
  if (platformName !== 'android') return Media.saveVideo({ path })
  // Android keeps videos in albums, and says no when the album exists already.
  const name = '视频'
  await Media.createAlbum({ name }).catch(() => {})
  const albums = await Media.getAlbumsPath()
  return Media.saveVideo({ path, albumIdentifier: `${albums.path}/${name}` })
}

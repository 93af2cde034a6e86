import { Camera } from '@capacitor/camera'
import { FileViewer } from '@capacitor/file-viewer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Media } from '@capacitor-community/media'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { platformName } from './device'

/** Native functions that only some pages need. Loaded on first use, and only on phones. */

const storage = {
  check: async () => (await Filesystem.checkPermissions()).publicStorage,
  request: async () => (await Filesystem.requestPermissions()).publicStorage,
}
/** How to check and request a permission. Others, such as CALL_PHONE, aren't needed and count as granted. */
const holders: Record<string, typeof storage> = {
  'android.permission.READ_EXTERNAL_STORAGE': storage,
  'android.permission.WRITE_EXTERNAL_STORAGE': storage,
  'android.permission.CAMERA': {
    check: async () => (await Camera.checkPermissions()).camera as 'granted',
    // By default it also asks for permissions that newer phones no longer have, and fails.
    request: async () => (await Camera.requestPermissions({ permissions: ['camera'] })).camera as 'granted',
  },
}

export const permissionState = async (permission: string) => holders[permission]?.check() ?? 'granted'

/** Shows the system's question. The answer "denied" means that the system won't ask again. */
export const requestPermission = async (permission: string) => holders[permission]?.request() ?? 'granted'

export const openSettings = () =>
  NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })

/** Downloads a file and returns its path. The phone deletes the file when it needs the space. */
export async function downloadFile(url: string, filename: string) {
  const { path = '' } = await Filesystem.downloadFile({
    url,
    // Some plugins treat the path as a URL, in which these characters have another meaning.
    path: filename.replace(/[#%+?]/g, '_'),
    directory: Directory.Cache,
    connectTimeout: 60_000,
    readTimeout: 60_000,
  })
  return path
}

let deletion: Promise<void> | undefined
/** Android's shell keeps every photo taken for an upload. This deletes those from before this start of the app. */
export function deleteOldPhotos() {
  const photos = { path: 'Pictures', directory: Directory.External, recursive: true }
  deletion ??= Filesystem.rmdir(photos).catch(() => {})
  return deletion
}

/** Rejects with an object whose `msg` is for the user. */
export async function openDocument(path: string) {
  const open = (path: string) => FileViewer.openDocumentFromLocalPath({ path })
  try {
    // On iPhones `path` is a file:// URL. If the viewer doesn't take it, try the plain path.
    await open(path).catch(() => open(decodeURIComponent(path).replace('file://', '')))
  } catch (failure) {
    console.error(failure)
    const noApp = (failure as { code?: string }).code === 'OS-PLUG-FLVW-0010'
    throw { msg: noApp ? '手机上没有能打开该文件的应用' : '文件无法打开' }
  }
}

/** Rejects like `openDocument`. */
export async function saveVideo(path: string) {
  // The album takes no other formats, but the plugin would report them as saved.
  if (platformName === 'ios' && !/\.(mp4|mov)$/i.test(path)) throw { msg: '相册不支持该视频格式' }
  try {
    await Media.saveVideo({ path, ...(platformName === 'android' && { albumIdentifier: await ownAlbum() }) })
  } catch (failure) {
    console.error(failure)
    throw { msg: '视频保存失败，请检查相册权限' }
  }
}

/** Android needs an album to save videos in. */
async function ownAlbum() {
  const name = '视频'
  // Fails if the album already exists.
  await Media.createAlbum({ name }).catch(() => {})
  return `${(await Media.getAlbumsPath()).path}/${name}`
}

import { Camera } from '@capacitor/camera'
import { FileViewer } from '@capacitor/file-viewer'
import { Directory, Filesystem } from '@capacitor/filesystem'
import { Media } from '@capacitor-community/media'
import { AndroidSettings, IOSSettings, NativeSettings } from 'capacitor-native-settings'
import { platformName } from './device'

/** What the phone's system does for single pages. Fetched when first needed, and only on a phone. */

/** Who answers for a permission. Others are not asked for at run time, so they are held. */
const storage = {
  check: async () => (await Filesystem.checkPermissions()).publicStorage,
  request: async () => (await Filesystem.requestPermissions()).publicStorage,
}
const holders: Record<string, typeof storage> = {
  'android.permission.READ_EXTERNAL_STORAGE': storage,
  'android.permission.WRITE_EXTERNAL_STORAGE': storage,
  'android.permission.CAMERA': {
    check: async () => (await Camera.checkPermissions()).camera as 'granted',
    // Asked for nothing in particular, it wants some that newer phones no longer know, and fails.
    request: async () => (await Camera.requestPermissions({ permissions: ['camera'] })).camera as 'granted',
  },
}

export const permissionState = async (permission: string) => holders[permission]?.check() ?? 'granted'

/** Shows the system's question. Afterwards "denied" means that it will not be asked again. */
export const requestPermission = async (permission: string) => holders[permission]?.request() ?? 'granted'

export const openSettings = () =>
  NativeSettings.open({ optionAndroid: AndroidSettings.ApplicationDetails, optionIOS: IOSSettings.App })

/** Downloads a file and gives its path. The phone deletes it when it needs the room. */
export async function downloadFile(url: string, filename: string) {
  const { path = '' } = await Filesystem.downloadFile({
    url,
    // Some plugins take what is a path for an address, in which these characters mean something else.
    path: filename.replace(/[#%+?]/g, '_'),
    directory: Directory.Cache,
    connectTimeout: 60_000,
    readTimeout: 60_000,
  })
  return path
}

let deletion: Promise<void> | undefined
/** Android's shell keeps each photo that was taken for an upload. Those from before this start are of no use. */
export function deleteOldPhotos() {
  const photos = { path: 'Pictures', directory: Directory.External, recursive: true }
  deletion ??= Filesystem.rmdir(photos).catch(() => {})
  return deletion
}

/** Rejected with an object whose `msg` is for the user. */
export async function openDocument(path: string) {
  const open = (path: string) => FileViewer.openDocumentFromLocalPath({ path })
  try {
    // iPhones give the address of the file, but the viewer is said to want its path.
    await open(path).catch(() => open(decodeURIComponent(path).replace('file://', '')))
  } catch (failure) {
    console.error(failure)
    const noApp = (failure as { code?: string }).code === 'OS-PLUG-FLVW-0010'
    throw { msg: noApp ? '手机上没有能打开该文件的应用' : '文件无法打开' }
  }
}

/** Rejected like `openDocument`. */
export async function saveVideo(path: string) {
  // Of others the plugin says that they are saved, though the album takes none.
  if (platformName === 'ios' && !/\.(mp4|mov)$/i.test(path)) throw { msg: '相册不支持该视频格式' }
  try {
    await Media.saveVideo({ path, ...(platformName === 'android' && { albumIdentifier: await ownAlbum() }) })
  } catch (failure) {
    console.error(failure)
    throw { msg: '视频保存失败，请检查相册权限' }
  }
}

/** Android keeps videos in albums. */
async function ownAlbum() {
  const name = '视频'
  // It says no when the album exists already.
  await Media.createAlbum({ name }).catch(() => {})
  return `${(await Media.getAlbumsPath()).path}/${name}`
}
